import { Notifier } from '~/core/Notifier'
import { takeSound } from '~/core/takeSound'
import { platform } from '~/platform/current'
import { log } from '~/platform/log'
import type { AudioPlayer, AudioState } from '~/platform/Platform'

export interface VoicePlayback {
  readonly playing: boolean
  /** Whole seconds left to play; the full length before the start and after the end. */
  readonly remaining: number
}

const LOOK_MS = 200

/** Plays the voice sign of one page or view, and counts down. */
export class VoiceSignPlayer extends Notifier<VoicePlayback> {
  #player: AudioPlayer | null = null
  #length = 0
  #ticker = 0
  readonly #silence = () => this.pause()

  constructor() {
    super({ playing: false, remaining: 0 })
  }

  /** Shows the length of another voice, unless one is being played. */
  setLength(seconds: number): void {
    this.#length = seconds
    if (!this.state.playing) this.patch({ remaining: seconds })
  }

  get isPaused(): boolean {
    return this.#player?.state === 'paused'
  }

  /** Plays a voice from its start, whatever was played before. Rejects when it can't be played. */
  async play(url: string): Promise<void> {
    if (!takeSound(this.#silence)) return
    this.#player ??= this.#create()
    this.#player.stop()
    await this.#player.play(url)
  }

  pause(): void {
    this.#player?.pause()
  }

  async resume(): Promise<void> {
    if (takeSound(this.#silence)) await this.#player?.resume()
  }

  dispose(): void {
    clearInterval(this.#ticker)
    this.#player?.dispose()
    this.#player = null
  }

  #create(): AudioPlayer {
    const player = platform.audio.createPlayer()
    player.onState((state) => this.#follow(state))
    return player
  }

  #follow(state: AudioState): void {
    log(state === 'completed' ? '[PersonalVoice] playback completed' : `[PersonalVoice] playerState=${state}`)
    clearInterval(this.#ticker)
    const playing = state === 'playing'
    if (playing) this.#ticker = setInterval(() => this.#count(), LOOK_MS) as unknown as number
    const isOver = state === 'stopped' || state === 'completed'
    this.publish({ playing, remaining: isOver ? this.#length : this.#left() })
  }

  #count(): void {
    const remaining = this.#left()
    if (remaining !== this.state.remaining) this.patch({ remaining })
  }

  #left(): number {
    const played = Math.floor((this.#player?.position ?? 0) / 1000)
    return Math.max(0, this.#length - played)
  }
}
