import type { CanvasText } from '../../pictures/canvasText'

/** An animation of pictures and shapes that move, turn and fade. Some of its pictures are slots for the user's own. */
export interface SvgaMovie {
  readonly width: number
  readonly height: number
  /** Frames in a second. */
  readonly fps: number
  readonly frames: number
  /** By key; what the service puts into a slot takes the place of the file's own. */
  readonly pictures: ReadonlyMap<string, SvgaPicture>
  readonly texts: ReadonlyMap<string, CanvasText>
  /** The first lies at the bottom. */
  readonly sprites: readonly SvgaSprite[]
}

export type SvgaPicture = ImageBitmap | HTMLImageElement

export interface SvgaSprite {
  readonly key: string
  /** The key of a sprite that is not drawn: only where it has colour is this one seen. */
  readonly matte: string
  readonly frames: readonly SvgaFrame[]
}

export interface SvgaFrame {
  readonly opacity: number
  readonly width: number
  readonly height: number
  readonly matrix: Matrix
  readonly clip: Path2D | null
  readonly shapes: readonly SvgaShape[]
}

export type Matrix = readonly [number, number, number, number, number, number]

export interface SvgaShape {
  readonly path: Path2D
  readonly matrix: Matrix
  readonly fill: string | null
  readonly stroke: string | null
  readonly lineWidth: number
  readonly lineCap: CanvasLineCap
  readonly lineJoin: CanvasLineJoin
  readonly miterLimit: number
  readonly dash: readonly [length: number, gap: number, offset: number]
}
