import type { Channel } from './Channel'

const FULL_SCALE = 32767

/** HarmonyOS's own voice recorder and player. */
export const voiceSign: Channel = ({ audio }) => {
  const recorder = audio.createRecorder('m4a')
  const player = audio.createPlayer()
  return {
    async startRecording() {
      await recorder.start()
      return { success: true, path: '', duration: 0, message: '' }
    },
    async stopRecording() {
      const made = await recorder.stop()
      if (!made) return { success: false, path: '', duration: 0, message: '' }
      return {
        success: true,
        path: made.file.path,
        duration: Math.floor(made.durationMs / 1000),
        message: '',
      }
    },
    resetRecording: () => recorder.cancel(),
    getRecordingAmplitude: () => Math.round(10 ** (recorder.amplitude() / 20) * FULL_SCALE),
    async playLocal({ path }) {
      await player.play(path)
      return true
    },
    stopPlayback: () => player.stop(),
  }
}
