interface State {
  /** Where the middle of the picture is. */
  readonly x: number
  readonly y: number
  readonly scale?: number
  /** In degrees. */
  readonly turn?: number
  readonly opacity?: number
}

interface Sprite {
  /** A picture of the file, or the name of a slot that the app fills with a text or picture. */
  readonly key: string
  readonly width: number
  readonly height: number
  /** A path in an SVG's words: only what lies inside is seen. */
  readonly clip?: string
  /** Its place in each frame; `part` goes from 0 at the first to 1 at the last. */
  at(frame: number, part: number): State
}

interface Movie {
  readonly width: number
  readonly height: number
  readonly fps?: number
  readonly frames: number
  /** SVG texts by key. */
  readonly pictures: Readonly<Record<string, string>>
  /** The first lies at the bottom. */
  readonly sprites: readonly Sprite[]
}

/** Writes an SVGA file. */
export function svga(movie: Movie): Promise<Buffer<ArrayBuffer>>
