import { int, jsonBool, type RecordOf, record, text } from '~/core/record'
import { isOhos, platform } from '~/platform/current'
import { log } from '~/platform/log'

/** The answer of HarmonyOS's own recorder; `duration` is in seconds. */
export const VoiceRecordResult = record('VoiceRecordResult', {
  success: jsonBool.plain(),
  path: text.strict(),
  duration: int.strict(),
  message: text.strict(),
})
export type VoiceRecordResult = RecordOf<typeof VoiceRecordResult>

/** HarmonyOS's own recorder and player for voices. No method rejects. */
export const VoiceSignChannel = {
  async startRecording(): Promise<boolean> {
    return (await ask('startRecording', '')).success
  },

  stopRecording: () => ask('stopRecording', '停止录音失败'),

  async resetRecording(): Promise<void> {
    await invoke('resetRecording').catch(() => {})
  },

  /** Plays a recording; false when it can't be played. The player doesn't tell when the sound ends. */
  async playLocal(path: string): Promise<boolean> {
    return (await invoke('playLocal', { path }).catch(() => false)) === true
  },

  async stopPlayback(): Promise<void> {
    await invoke('stopPlayback').catch(() => {})
  },

  /** Gives the present loudness, from 0 to 32767. */
  async getRecordingAmplitude(): Promise<number> {
    const amplitude = await invoke('getRecordingAmplitude').catch(() => 0)
    return typeof amplitude === 'number' ? amplitude : 0
  },
}

async function invoke(method: string, args?: object): Promise<unknown> {
  return isOhos() ? platform.channels.invoke('native_voice_sign', method, args) : null
}

async function ask(method: string, failure: string): Promise<VoiceRecordResult> {
  try {
    return VoiceRecordResult.read((await invoke(method)) ?? {})
  } catch (error) {
    log.error(`native_voice_sign ${method}: `, error)
    return VoiceRecordResult.make({ message: failure })
  }
}
