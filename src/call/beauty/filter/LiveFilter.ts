import type { Levels } from './PictureFilter'

interface Options {
  readonly levels: Levels
  /** Runs once when this device turns out to have no graphics for it; the picture goes on as it is. */
  readonly onUnsupported: () => void
  /** The camera has been closed, of which no browser tells by itself. */
  readonly onCameraClosed: () => void
}

/** Makes a track that shows the picture of a camera with changes, until the signal aborts. */
export type LiveFilter = (
  camera: MediaStreamTrack,
  signal: AbortSignal,
  options: Options,
) => { readonly track: MediaStreamTrack; setLevels(levels: Levels): void }
