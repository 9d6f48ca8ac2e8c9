/** A film as it stands now. */
export interface VideoState {
  /** The film runs, or will as soon as enough of it has loaded. */
  readonly playing: boolean
  /** A picture of it can be seen. */
  readonly drawn: boolean
  /** The film cannot be played; another `load` tries again. */
  readonly failed: boolean
  /** ms; 0 until it is known */
  readonly duration: number
}

export const NO_VIDEO: VideoState = { playing: false, drawn: false, failed: false, duration: 0 }

/** Plays one film at a time, from the start again at its end. Orders are taken at once; the state tells what came of them. */
export interface VideoPlayer {
  readonly state: VideoState
  subscribe(listener: (state: VideoState, previous: VideoState) => void): () => void
  /** ms; the place that `seek` has named counts at once. */
  readonly position: number
  /** Shows the picture. It fills the element that it is put into; its `object-fit` says how. */
  readonly view: HTMLElement
  /** Takes a film in place of the one before; it stands still. */
  load(url: string): void
  /** Rejects only with a `PlaybackBlockedError`: the browser wants a touch first, and the film stands still. */
  play(): Promise<void>
  pause(): void
  seek(ms: number): void
  dispose(): void
}

export interface Video {
  createPlayer(options: { muted: boolean }): VideoPlayer
}
