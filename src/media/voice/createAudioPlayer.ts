import { isOhos, platform } from '~/platform/current'
import type { AudioPlayer } from '~/platform/Platform'
import { OhosAudioPlayer } from './OhosAudioPlayer'

/** HarmonyOS plays stories and voice messages with a player of its own; `openFailure` is said when it gives no reason. */
export const createAudioPlayer = (openFailure?: string): AudioPlayer =>
  isOhos() ? new OhosAudioPlayer(openFailure) : platform.audio.createPlayer()
