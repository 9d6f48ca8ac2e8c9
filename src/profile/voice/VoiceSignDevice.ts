import { VoiceSignChannel } from '~/media/voice/VoiceSignChannel'
import { isOhos, platform } from '~/platform/current'
import { allPermissionsGranted, requestPermissionsWithRationale } from '~/ui/permissions/requestPermissions'

/** Records a voice sign, and plays it to its owner before it is handed in. */
export interface VoiceSignDevice {
  /** Starts to record. Gives false when the phone refuses the microphone. */
  start(): Promise<boolean>
  /**
   * Ends the recording. `path` is empty when nothing was recorded, and `message` may then say why; `seconds` is 0 when
   * the phone hasn't measured the length.
   */
  stop(): Promise<{ path: string; seconds: number; message: string }>
  /** Releases the microphone and deletes the recording. */
  reset(): void
  /** Plays a recording; `ended` is called at its end. Rejects when the recording can't be played. */
  play(recording: { path: string; seconds: number }, ended: () => void): Promise<void>
  stopPlayback(): void
  dispose(): void
}

export const createVoiceSignDevice = (): VoiceSignDevice => (isOhos() ? harmonyDevice() : androidDevice())

function androidDevice(): VoiceSignDevice {
  const recorder = platform.audio.createRecorder('wav')
  const player = platform.audio.createPlayer()
  let onEnd = () => {}
  player.onState((state) => state === 'completed' && onEnd())
  return {
    async start() {
      if (!allPermissionsGranted(await requestPermissionsWithRationale(['microphone']))) return false
      await recorder.start()
      return true
    },
    async stop() {
      return { path: (await recorder.stop())?.file.path ?? '', seconds: 0, message: '' }
    },
    reset: () => void recorder.cancel(),
    async play({ path }, ended) {
      onEnd = ended
      await player.play(path)
    },
    stopPlayback: () => player.stop(),
    dispose() {
      void recorder.cancel()
      player.dispose()
    },
  }
}

function harmonyDevice(): VoiceSignDevice {
  let end: ReturnType<typeof setTimeout> | undefined
  const device: VoiceSignDevice = {
    start: () => VoiceSignChannel.startRecording(),
    async stop() {
      const { success, path, duration, message } = await VoiceSignChannel.stopRecording()
      return success ? { path, seconds: duration, message: '' } : { path: '', seconds: 0, message }
    },
    reset: () => void VoiceSignChannel.resetRecording(),
    async play({ path, seconds }, ended) {
      if (!(await VoiceSignChannel.playLocal(path))) throw new Error('播放录音失败')
      end = setTimeout(ended, seconds * 1000)
    },
    stopPlayback() {
      clearTimeout(end)
      void VoiceSignChannel.stopPlayback()
    },
    dispose() {
      device.stopPlayback()
      device.reset()
    },
  }
  return device
}
