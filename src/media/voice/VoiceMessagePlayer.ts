import { Value } from '~/core/Notifier'
import { takeSound } from '~/core/takeSound'
import { log } from '~/platform/log'
import { type AudioPlayer, PlaybackBlockedError } from '~/platform/Platform'
import { showToast } from '~/ui/feedback/toast'
import { createAudioPlayer } from './createAudioPlayer'

/** Plays voice messages, one at a time. */
export class VoiceMessagePlayer {
  /** The address of the message that can be heard now; null when there is none. */
  readonly playingUrl = new Value<string | null>(null)
  /** Called with the address of a message that the user has heard to its end. */
  onFinished: ((url: string) => void) | null = null
  #player: AudioPlayer | null = null
  /** The address of the message that is playing or paused. */
  #current: string | null = null
  readonly #silence = () => this.stop()

  /**
   * Plays a message, or pauses or resumes it when it is the current one. Gives whether it still is the current one: a
   * message that can't be played is none. Never throws.
   */
  async togglePlay(url: string): Promise<boolean> {
    const pauses = url === this.#current && this.playingUrl.state !== null
    if (!pauses && !takeSound(this.#silence)) return false
    const player = this.#ready()
    try {
      if (pauses) {
        this.playingUrl.set(null)
        log(`暂停播放: ${url}`)
        player.pause()
      } else if (url !== this.#current) {
        this.stop()
        this.#current = url
        this.playingUrl.set(url)
        log(`开始播放: ${url}`)
        await player.play(url)
      } else {
        this.playingUrl.set(url)
        log(`恢复播放: ${url}`)
        // A message that was paused before its first sound is started anew.
        await (player.state === 'paused' ? player.resume() : player.play(url))
      }
    } catch (error) {
      log.error('播放语音失败: ', error)
      if (url !== this.#current) return false
      this.stop()
      // Old phones can't play all formats in which others record.
      if (!(error instanceof PlaybackBlockedError)) showToast('这条语音无法播放')
    }
    return url === this.#current
  }

  stop(): void {
    const wasActive = this.#current !== null
    this.#forget()
    if (wasActive) this.#player?.stop()
  }

  #forget(): void {
    this.#current = null
    this.playingUrl.set(null)
  }

  /** Gives the player. It is made only when it is first needed, since the phone shows its controls from then on. */
  #ready(): AudioPlayer {
    if (this.#player) return this.#player
    const player = createAudioPlayer()
    player.onState((state) => {
      const url = this.#current
      if (url === null) return
      // Headset keys and calls also pause and resume the player.
      if (state === 'playing') this.playingUrl.set(url)
      else if (state === 'paused') this.playingUrl.set(null)
      else this.#forget()
      if (state === 'completed') this.onFinished?.(url)
    })
    this.#player = player
    return player
  }
}

/** The only player for voice messages, so that two chats never sound at once. The open chat page sets `onFinished`. */
export const voicePlayer = new VoiceMessagePlayer()
