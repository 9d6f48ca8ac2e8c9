import { isOhos, platform } from '~/platform/current'
import type { AudioPlayer } from '~/platform/Platform'
import { OhosAudioPlayer } from './OhosAudioPlayer'

/** Makes a player for stories or voice messages. `openFailure` is the error if HarmonyOS gives no reason. */
export const createAudioPlayer = (openFailure?: string): AudioPlayer =>
  isOhos() ? new OhosAudioPlayer(openFailure) : platform.audio.createPlayer()
