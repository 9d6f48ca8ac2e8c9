import { VoiceSignChannel } from '~/media/voice/VoiceSignChannel'
import { isOhos, platform } from '~/platform/current'

export interface VoiceRecording {
  readonly path: string
  readonly seconds: number
}

/** Records with the phone's own recorder. */
export interface Microphone {
  /** Starts to record; false when the phone refuses. */
  start(): Promise<boolean>
  /** Ends the recording. Gives the file, and its length if the phone has measured it; null when there is no file. */
  stop(): Promise<{ path: string; seconds?: number } | null>
  /** Ends the recording and throws it away. */
  cancel(): Promise<void>
  /** The present loudness, from 1 to 6. */
  level(): Promise<number>
}

export const openMicrophone = (): Microphone => (isOhos() ? harmonyMicrophone : androidMicrophone())

const stepOf = (value: number, steps: readonly number[]) => 1 + steps.filter((step) => value > step).length

function androidMicrophone(): Microphone {
  const recorder = platform.audio.createRecorder()
  return {
    async start() {
      await recorder.start()
      return true
    },
    async stop() {
      const made = await recorder.stop()
      return made && { path: made.file.path }
    },
    cancel: () => recorder.cancel(),
    level: async () => stepOf(recorder.amplitude(), [-35, -25, -20, -15, -10]),
  }
}

const harmonyMicrophone: Microphone = {
  start: () => VoiceSignChannel.startRecording(),
  async stop() {
    const { success, path, duration } = await VoiceSignChannel.stopRecording()
    if (success && path) return { path, seconds: duration }
    if (path) await platform.files.delete(path)
    return null
  },
  cancel: () => VoiceSignChannel.resetRecording(),
  level: async () =>
    stepOf(await VoiceSignChannel.getRecordingAmplitude(), [1199, 3999, 7999, 13_999, 21_999]),
}
