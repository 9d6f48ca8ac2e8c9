import type { Levels } from './PictureFilter'

interface Options {
  readonly levels: Levels
  /** Called once when the device has no graphics for the filter; the picture then goes on unchanged. */
  readonly onUnsupported: () => void
  /** Called when the camera has been closed. Browsers have no event for this. */
  readonly onCameraClosed: () => void
}

/** Makes a track that shows the picture of a camera with changes, until the signal aborts. */
export type LiveFilter = (
  camera: MediaStreamTrack,
  signal: AbortSignal,
  options: Options,
) => { readonly track: MediaStreamTrack; setLevels(levels: Levels): void }
