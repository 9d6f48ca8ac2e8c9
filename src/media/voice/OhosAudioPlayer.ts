import type { AudioPlayer, AudioState } from '~/platform/Platform'
import { invokeStoryAudioChannel, type StoryAudioStatus } from './storyAudioChannel'

const POLL_MS = 500
const opening = ['idle', 'initialized', 'prepared']

/** HarmonyOS's own player in the form that all players have. It tells nothing by itself: it is asked. */
export class OhosAudioPlayer implements AudioPlayer {
  state: AudioState = 'stopped'
  position = 0
  duration = 0
  readonly #listeners = new Set<(state: AudioState) => void>()
  #poll: ReturnType<typeof setInterval> | undefined
  #asking = false
  /** Rises with every order, so that older answers can be told. */
  #order = 0

  async play(source: string): Promise<void> {
    const order = ++this.#order
    const status = await invokeStoryAudioChannel('openUrl', { url: source, positionMs: 0, autoPlay: true })
    if (order === this.#order) this.#started(status, '播放失败')
  }

  async resume(): Promise<void> {
    const order = ++this.#order
    const status = await invokeStoryAudioChannel('resume')
    if (order === this.#order) this.#started(status, '恢复播放失败')
  }

  pause(): void {
    const order = ++this.#order
    this.#set('paused')
    void invokeStoryAudioChannel('pause').then(({ success }) => {
      if (!success && order === this.#order) this.stop()
    })
  }

  seek(ms: number): void {
    this.position = ms
    void invokeStoryAudioChannel('seekTo', { positionMs: ms })
  }

  stop(): void {
    const order = ++this.#order
    const wasActive = this.state !== 'stopped'
    this.#set('stopped')
    if (!wasActive) return
    void invokeStoryAudioChannel('stop').then(() => {
      // Another message may have begun in the meantime.
      if (order === this.#order) void invokeStoryAudioChannel('release')
    })
  }

  onState(listener: (state: AudioState) => void): () => void {
    this.#listeners.add(listener)
    return () => this.#listeners.delete(listener)
  }

  dispose(): void {
    this.#listeners.clear()
    this.stop()
  }

  #started({ success, message }: StoryAudioStatus, failure: string): void {
    if (!success) throw new Error(message || failure)
    this.#set('playing')
  }

  #set(state: AudioState): void {
    clearInterval(this.#poll)
    if (state === 'playing') this.#poll = setInterval(() => this.#refresh(), POLL_MS)
    if (state === this.state) return
    this.state = state
    for (const listener of [...this.#listeners]) listener(state)
  }

  async #refresh(): Promise<void> {
    if (this.#asking) return
    this.#asking = true
    const order = this.#order
    const status = await invokeStoryAudioChannel('getStatus')
    this.#asking = false
    if (order !== this.#order || !status.success || opening.includes(status.stateText)) return
    this.position = status.position
    this.duration = status.duration
    if (status.playerState !== this.state) this.#set(status.playerState)
  }
}
