import {
  type AudioPlayer,
  type AudioState,
  type Files,
  PlaybackBlockedError,
  type PlayOptions,
} from '../../Platform'
import { onReturnOrTouch } from '../onReturnOrTouch'
import type { SoundElements } from './SoundElements'

/**
 * A player on a media element. The element's events set the state, so that headset keys and a lost network show too.
 */
export class BrowserPlayer implements AudioPlayer {
  #element: HTMLAudioElement
  readonly #life = new AbortController()
  readonly #listeners = new Set<(state: AudioState) => void>()
  #state: AudioState = 'stopped'
  #plays = 0
  #goesOn = false

  constructor(
    private readonly files: Files,
    private readonly elements: SoundElements,
  ) {
    const element = elements.take()
    this.#element = element
    const { signal } = this.#life
    const on = (event: string, listener: () => void) => element.addEventListener(event, listener, { signal })
    on('playing', () => {
      if (!element.paused) this.#set('playing')
    })
    on('pause', () => {
      if (element.paused && !element.ended && this.#state === 'playing') this.#set('paused')
    })
    on('ended', () => this.#set('completed'))
    on('error', () => this.#set('stopped'))
    onReturnOrTouch(() => {
      if (this.#goesOn && this.#state === 'paused') element.play().catch(() => {})
    }, signal)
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

  async play(source: string, options: PlayOptions = {}): Promise<void> {
    const { loop = false, volume = 1, from = 0, goesOn = false } = options
    this.#plays++
    this.#goesOn = goesOn
    this.#element.src = this.files.url(source) ?? source
    // Also at 0: the element keeps the place at which an earlier file was to begin, when that file never came.
    this.#element.currentTime = from / 1000
    this.#element.loop = loop
    this.#element.volume = Math.min(Math.max(volume, 0), 1)
    await this.#start()
  }

  pause(): void {
    this.#goesOn = false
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
    const element = this.#element
    element.addEventListener('timeupdate', listener, { signal: this.#life.signal })
    return () => element.removeEventListener('timeupdate', listener)
  }

  dispose(): void {
    if (this.#life.signal.aborted) return
    this.#listeners.clear()
    this.stop()
    this.#life.abort()
    this.elements.giveBack(this.#element)
    // The old element belongs to the next player now, and a late call to this player must not disturb it.
    this.#element = new Audio()
  }

  async #start(): Promise<void> {
    const play = this.#plays
    try {
      await this.#element.play()
      if (play === this.#plays && !this.#element.paused) this.#set('playing')
    } catch (error) {
      if (play !== this.#plays) return
      // The sound was paused before it could be heard.
      if ((error as DOMException).name === 'AbortError') return this.#set('paused')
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
