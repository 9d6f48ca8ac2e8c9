interface State {
  /** The place of the picture's middle. */
  readonly x: number
  readonly y: number
  readonly scale?: number
  /** The angle by which the picture is turned, in degrees. */
  readonly turn?: number
  readonly opacity?: number
}

interface Sprite {
  /** The name of one of the file's pictures, or of a slot that the app fills with a text or picture. */
  readonly key: string
  readonly width: number
  readonly height: number
  /** An SVG path; only what lies inside it is seen. */
  readonly clip?: string
  /** The sprite's place in a frame; `part` goes from 0 in the first frame to 1 in the last. */
  at(frame: number, part: number): State
}

interface Movie {
  readonly width: number
  readonly height: number
  readonly fps?: number
  readonly frames: number
  /** The texts of SVGs, by the `key` of the sprites that show them. */
  readonly pictures: Readonly<Record<string, string>>
  /** The moving pictures; the first lies at the bottom. */
  readonly sprites: readonly Sprite[]
}

/** Writes an SVGA file. */
export function svga(movie: Movie): Promise<Buffer<ArrayBuffer>>
