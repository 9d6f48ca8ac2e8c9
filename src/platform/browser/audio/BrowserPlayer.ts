import {
  type AudioPlayer,
  type AudioState,
  type Files,
  PlaybackBlockedError,
  type PlayOptions,
} from '../../Platform'

/** One media element. Its events set the state, so that headset keys and a lost network show too. */
export class BrowserPlayer implements AudioPlayer {
  readonly #element = new Audio()
  readonly #listeners = new Set<(state: AudioState) => void>()
  #state: AudioState = 'stopped'
  #plays = 0

  constructor(private readonly files: Files) {
    const element = this.#element
    element.addEventListener('playing', () => {
      if (!element.paused) this.#set('playing')
    })
    element.addEventListener('pause', () => {
      if (element.paused && !element.ended && this.#state === 'playing') this.#set('paused')
    })
    element.addEventListener('ended', () => this.#set('completed'))
    element.addEventListener('error', () => this.#set('stopped'))
  }

  get state(): AudioState {
    return this.#state
  }

  get position(): number {
    return this.#state === 'stopped' ? 0 : Math.round(this.#element.currentTime * 1000)
  }

  get duration(): number {
    const { duration } = this.#element
    return Number.isFinite(duration) ? Math.round(duration * 1000) : 0
  }

  async play(source: string, { loop = false, volume = 1, from = 0 }: PlayOptions = {}): Promise<void> {
    this.#plays++
    this.#element.src = this.files.url(source) ?? source
    if (from > 0) this.#element.currentTime = from / 1000
    this.#element.loop = loop
    this.#element.volume = Math.min(Math.max(volume, 0), 1)
    await this.#start()
  }

  pause(): void {
    this.#element.pause()
    if (this.#state === 'playing') this.#set('paused')
  }

  async resume(): Promise<void> {
    if (this.#state === 'paused') await this.#start()
  }

  seek(ms: number): void {
    this.#element.currentTime = ms / 1000
  }

  stop(): void {
    this.#plays++
    this.#set('stopped')
    this.#element.pause()
    this.#element.removeAttribute('src')
    this.#element.load()
  }

  onState(listener: (state: AudioState) => void): () => void {
    this.#listeners.add(listener)
    return () => this.#listeners.delete(listener)
  }

  onProgress(listener: () => void): () => void {
    this.#element.addEventListener('timeupdate', listener)
    return () => this.#element.removeEventListener('timeupdate', listener)
  }

  dispose(): void {
    this.#listeners.clear()
    this.stop()
  }

  async #start(): Promise<void> {
    const play = this.#plays
    try {
      await this.#element.play()
      if (play === this.#plays && !this.#element.paused) this.#set('playing')
    } catch (error) {
      if (play !== this.#plays || (error as DOMException).name === 'AbortError') return
      this.#set('stopped')
      if ((error as DOMException).name === 'NotAllowedError') throw new PlaybackBlockedError()
      throw error
    }
  }

  #set(state: AudioState): void {
    if (state === this.#state) return
    this.#state = state
    for (const listener of [...this.#listeners]) listener(state)
  }
}
