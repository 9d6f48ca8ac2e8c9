import { PlaybackBlockedError } from '../Platform'
import { NO_VIDEO, type Video, type VideoPlayer, type VideoState } from '../video'

/**
 * Players that only keep their state. A test says how the film gets on: `phone.video.player?.tell({ drawn: true })`.
 */
export class FakeVideo implements Video {
  readonly players: FakeVideoPlayer[] = []
  /** Whether the browser wants a touch before it plays. */
  blocked = false

  /** The player that was made last. */
  get player(): FakeVideoPlayer | undefined {
    return this.players.at(-1)
  }

  /** The players that have not been given back. */
  get alive(): FakeVideoPlayer[] {
    return this.players.filter((player) => !player.disposed)
  }

  createPlayer(options: { muted: boolean }): FakeVideoPlayer {
    const player = new FakeVideoPlayer(this, options)
    this.players.push(player)
    return player
  }
}

export class FakeVideoPlayer implements VideoPlayer {
  state = NO_VIDEO
  position = 0
  /** The addresses of the loaded films, in order. */
  readonly loads: string[] = []
  disposed = false
  readonly #listeners = new Set<(state: VideoState, previous: VideoState) => void>()
  #view: HTMLElement | null = null

  constructor(
    private readonly video: FakeVideo,
    readonly options: { muted: boolean },
  ) {}

  /** The element is made only when a test asks for it, since most tests have no document. */
  get view(): HTMLElement {
    this.#view ??= document.createElement('video')
    return this.#view
  }

  subscribe(listener: (state: VideoState, previous: VideoState) => void): () => void {
    this.#listeners.add(listener)
    return () => this.#listeners.delete(listener)
  }

  load(url: string): void {
    this.loads.push(url)
    this.tell(NO_VIDEO)
  }

  async play(): Promise<void> {
    if (this.video.blocked) throw new PlaybackBlockedError()
    if (!this.state.failed) this.tell({ playing: true })
  }

  pause(): void {
    this.tell({ playing: false })
  }

  seek(ms: number): void {
    this.position = ms
  }

  dispose(): void {
    this.disposed = true
    this.state = { ...this.state, playing: false }
    this.#listeners.clear()
    this.#view?.remove()
  }

  tell(fields: Partial<VideoState>): void {
    const previous = this.state
    this.state = { ...previous, ...fields }
    for (const listener of [...this.#listeners]) listener(this.state, previous)
  }
}
