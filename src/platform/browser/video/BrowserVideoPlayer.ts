import { PlaybackBlockedError } from '../../Platform'
import { NO_VIDEO, type VideoPlayer, type VideoState } from '../../video'

/** A player on a media element. Everything that happens to the element, also from outside, shows in the state. */
export class BrowserVideoPlayer implements VideoPlayer {
  readonly view = document.createElement('video')
  state = NO_VIDEO
  readonly #listeners = new Set<(state: VideoState, previous: VideoState) => void>()
  readonly #life = new AbortController()
  #drawn = false
  #frame = new AbortController()

  constructor({ muted }: { muted: boolean }) {
    const { view } = this
    view.muted = muted
    view.loop = true
    view.preload = 'auto'
    view.playsInline = true
    view.disablePictureInPicture = true
    view.disableRemotePlayback = true
    for (const event of ['durationchange', 'play', 'pause', 'error', 'emptied']) {
      view.addEventListener(event, () => this.#read(), { signal: this.#life.signal })
    }
  }

  get position(): number {
    return this.view.currentTime * 1000
  }

  subscribe(listener: (state: VideoState, previous: VideoState) => void): () => void {
    this.#listeners.add(listener)
    return () => this.#listeners.delete(listener)
  }

  load(url: string): void {
    this.#frame.abort()
    this.#frame = new AbortController()
    this.#drawn = false
    this.view.src = url
    onFirstFrame(this.view, this.#frame.signal, () => {
      this.#drawn = true
      this.#read()
    })
    this.#read()
  }

  async play(): Promise<void> {
    try {
      const started = this.view.play()
      this.#read()
      await started
    } catch (error) {
      // All other errors mean that a pause or another film has come first, or that the film is broken, which the state
      // tells.
      if ((error as DOMException).name === 'NotAllowedError') throw new PlaybackBlockedError()
    }
  }

  pause(): void {
    this.view.pause()
  }

  seek(ms: number): void {
    this.view.currentTime = ms / 1000
  }

  dispose(): void {
    this.#life.abort()
    this.#listeners.clear()
    this.#frame.abort()
    this.view.remove()
    // Without this the browser would go on loading, and keep the decoder.
    this.view.removeAttribute('src')
    this.view.load()
  }

  #read(): void {
    const { error, paused, duration } = this.view
    const previous = this.state
    this.state = {
      playing: !error && !paused,
      drawn: !error && this.#drawn,
      failed: Boolean(error),
      duration: Number.isFinite(duration) ? duration * 1000 : 0,
    }
    for (const listener of [...this.#listeners]) listener(this.state, previous)
  }
}

/**
 * Calls `drawn` when the first picture can be seen. Firefox tells of single pictures only from 132 on; before, a film
 * counts as drawn when its first picture has loaded.
 */
function onFirstFrame(view: HTMLVideoElement, signal: AbortSignal, drawn: () => void): void {
  if (view.requestVideoFrameCallback) {
    const frame = view.requestVideoFrameCallback(drawn)
    signal.addEventListener('abort', () => view.cancelVideoFrameCallback(frame))
  } else view.addEventListener('loadeddata', drawn, { once: true, signal })
}
