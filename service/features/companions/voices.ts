import { AiVoiceOption } from '~/ai/models/AiHallRobot'

/** The voices that a companion can have. */
export const voices = [
  { voiceId: 'warm-woman', voiceName: '温柔女声', sex: 'Female' },
  { voiceId: 'bright-girl', voiceName: '元气少女', sex: 'Female' },
  { voiceId: 'calm-woman', voiceName: '知性姐姐', sex: 'Female' },
  { voiceId: 'clear-boy', voiceName: '清朗少年', sex: 'Male' },
  { voiceId: 'sunny-man', voiceName: '阳光男声', sex: 'Male' },
  { voiceId: 'deep-man', voiceName: '低沉大叔', sex: 'Male' },
] as const
export type VoiceId = (typeof voices)[number]['voiceId']

export const voiceOptions = (): AiVoiceOption[] =>
  voices.map(({ voiceId, voiceName }) =>
    AiVoiceOption.make({ voiceId, voiceName, demoFileUrl: `companions/voices/${voiceId}.wav` }),
  )
