import type { CanvasText } from '../../pictures/canvasText'

/**
 * An animation of pictures and shapes that move, turn and fade. Some of its pictures are slots, into which the service
 * puts others.
 */
export interface SvgaMovie {
  readonly width: number
  readonly height: number
  /** The number of frames in a second. */
  readonly fps: number
  readonly frames: number
  /** The pictures by their keys. A picture that the service has put into a slot replaces the file's own. */
  readonly pictures: ReadonlyMap<string, SvgaPicture>
  readonly texts: ReadonlyMap<string, CanvasText>
  /** The sprites from the bottom to the top. */
  readonly sprites: readonly SvgaSprite[]
}

export type SvgaPicture = ImageBitmap | HTMLImageElement

export interface SvgaSprite {
  readonly key: string
  /** The key of a sprite that is not drawn itself: this sprite is seen only where that one has colour. */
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
