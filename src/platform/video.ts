/** The state of a film. */
export interface VideoState {
  /** Whether the film runs, or will as soon as enough of it has loaded. */
  readonly playing: boolean
  /** Whether a picture of the film can be seen. */
  readonly drawn: boolean
  /** Whether the film cannot be played; another `load` tries again. */
  readonly failed: boolean
  /** The length in ms; 0 until it is known. */
  readonly duration: number
}

export const NO_VIDEO: VideoState = { playing: false, drawn: false, failed: false, duration: 0 }

/** Plays one film at a time, which begins again at its end. Calls return at once; the state tells what came of them. */
export interface VideoPlayer {
  readonly state: VideoState
  subscribe(listener: (state: VideoState, previous: VideoState) => void): () => void
  /** The position in ms. After a `seek` the new position counts at once. */
  readonly position: number
  /** The element that shows the picture. It fills its parent; `object-fit` says how. */
  readonly view: HTMLElement
  /** Loads a film in place of the one before, without playing it. */
  load(url: string): void
  /**
   * Plays the film. Rejects only with a `PlaybackBlockedError`: the browser wants a touch first, and the film stands
   * still.
   */
  play(): Promise<void>
  pause(): void
  seek(ms: number): void
  dispose(): void
}

export interface Video {
  createPlayer(options: { muted: boolean }): VideoPlayer
}
