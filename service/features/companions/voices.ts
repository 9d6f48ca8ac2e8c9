/**
 * The voices that a companion can have. `pitch` is how much higher than the ordinary voice of a woman or man each is.
 */
export const voices = [
  { voiceId: 'warm-woman', voiceName: '温柔女声', sex: 'Female', pitch: 0.98 },
  { voiceId: 'bright-woman', voiceName: '元气女声', sex: 'Female', pitch: 1.12 },
  { voiceId: 'calm-woman', voiceName: '知性姐姐', sex: 'Female', pitch: 0.91 },
  { voiceId: 'clear-man', voiceName: '清朗男声', sex: 'Male', pitch: 1.16 },
  { voiceId: 'sunny-man', voiceName: '阳光男声', sex: 'Male', pitch: 1.04 },
  { voiceId: 'deep-man', voiceName: '低沉大叔', sex: 'Male', pitch: 0.9 },
] as const
export type VoiceId = (typeof voices)[number]['voiceId']
