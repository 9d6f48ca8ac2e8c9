import type { AudioPlayer, AudioState, PlayOptions } from '~/platform/Platform'
import { invokeStoryAudioChannel, type StoryAudioStatus } from './storyAudioChannel'

const POLL_MS = 500
const opening = ['idle', 'initialized', 'prepared']

/**
 * The player object that controls HarmonyOS's only audio player: the last one to open something. All others neither
 * control it nor take over its state.
 */
let owner: OhosAudioPlayer | null = null
/** Rises with each command, so that answers to older commands can be recognised. */
let orders = 0

/** HarmonyOS's own audio player, with the methods of all players. It sends no events, so its status is polled. */
export class OhosAudioPlayer implements AudioPlayer {
  state: AudioState = 'stopped'
  position = 0
  duration = 0
  readonly #listeners = new Set<(state: AudioState) => void>()
  readonly #followers = new Set<() => void>()
  #poll: ReturnType<typeof setInterval> | undefined
  #asking = false

  constructor(private readonly openFailure = '播放失败') {}

  async play(source: string, { from = 0 }: PlayOptions = {}): Promise<void> {
    owner = this
    const order = ++orders
    this.position = from
    const status = await invokeStoryAudioChannel('openUrl', { url: source, positionMs: from, autoPlay: true })
    if (order === orders) this.#started(status, this.openFailure)
  }

  async resume(): Promise<void> {
    if (owner !== this) return
    const order = ++orders
    const status = await invokeStoryAudioChannel('resume')
    if (order === orders) this.#started(status, '恢复播放失败')
  }

  pause(): void {
    if (owner !== this) return
    const order = ++orders
    this.#set('paused')
    void invokeStoryAudioChannel('pause').then(({ success }) => {
      if (!success && order === orders) this.stop()
    })
  }

  seek(ms: number): void {
    if (owner !== this) return
    this.position = ms
    void invokeStoryAudioChannel('seekTo', { positionMs: ms })
  }

  stop(): void {
    const isOwner = owner === this
    this.#set('stopped')
    if (!isOwner) return
    owner = null
    const order = ++orders
    void invokeStoryAudioChannel('stop').then(() => {
      // Another sound may have begun in the meantime.
      if (order === orders) void invokeStoryAudioChannel('release')
    })
  }

  onState(listener: (state: AudioState) => void): () => void {
    this.#listeners.add(listener)
    return () => this.#listeners.delete(listener)
  }

  onProgress(listener: () => void): () => void {
    this.#followers.add(listener)
    return () => this.#followers.delete(listener)
  }

  dispose(): void {
    this.#listeners.clear()
    this.#followers.clear()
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
    const order = orders
    const status = await invokeStoryAudioChannel('getStatus')
    this.#asking = false
    if (order !== orders || !status.success || opening.includes(status.stateText)) return
    this.position = status.position
    if (status.duration > 0) this.duration = status.duration
    for (const follow of [...this.#followers]) follow()
    if (status.playerState !== this.state) this.#set(status.playerState)
  }
}
