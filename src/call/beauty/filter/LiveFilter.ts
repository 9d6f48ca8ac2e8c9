import type { Levels } from './PictureFilter'

interface Options {
  readonly levels: Levels
  /** Runs once when this device turns out to have no graphics for it; the picture goes on as it is. */
  readonly onUnsupported: () => void
}

/** Makes a track that shows the picture of another with changes, until the signal aborts or the other ends. */
export type LiveFilter = (
  track: MediaStreamTrack,
  signal: AbortSignal,
  options: Options,
) => { readonly track: MediaStreamTrack; setLevels(levels: Levels): void }
