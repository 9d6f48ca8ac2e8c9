import { Notifier } from '~/core/Notifier'
import {
  between,
  type Corner,
  type Crop,
  type CropGround,
  type CropResult,
  cornerAt,
  cropGround,
  initialCrop,
  moved,
  type Point,
  resultOf,
  type Size,
  settled,
  withCornerMoved,
} from './cropGeometry'

const SETTLE_MS = 350
/** Two fingers never keep their angle quite; a picture turns only once they mean it. */
const TURN_FROM = 8

interface ImageCropOptions {
  /** Width to height of the frame; null leaves it to the user. */
  readonly aspect: number | null
  /** What the picture fills at first: the whole surface, or no more than the frame. */
  readonly fills: 'surface' | 'frame'
}

export interface ImageCropState {
  readonly ground: CropGround
  readonly crop: Crop
}

/** A picture below a crop frame, as the user moves, zooms and turns it. Null until its size is known. */
export class ImageCropNotifier extends Notifier<ImageCropState | null> {
  #corner: Corner | null = null
  /** How far the fingers of this gesture have turned, and whether the picture turns with them. */
  #turn = 0
  #settling = 0

  constructor(private readonly options: ImageCropOptions) {
    super(null)
  }

  lay(surface: Size, pixels: Size): void {
    this.#stopSettling()
    const ground = cropGround(surface, pixels, this.options.aspect)
    const crop = initialCrop(ground)
    // Smaller than any picture may be: settling makes it as large as the frame asks.
    this.publish({
      ground,
      crop: this.options.fills === 'frame' ? settled({ ...crop, scale: 0.01 }, ground) : crop,
    })
  }

  /** The first finger comes down; on a corner of the frame it takes that corner. */
  grab(at: Point): void {
    this.#stopSettling()
    this.#turn = 0
    this.#corner = this.state && cornerAt(this.state.crop, at)
  }

  drag(from: Point, to: Point): void {
    const corner = this.#corner
    const by = { x: to.x - from.x, y: to.y - from.y }
    this.#change((crop, ground) =>
      corner ? withCornerMoved(crop, ground, corner, by) : moved(crop, from, to),
    )
  }

  pinch(from: readonly [Point, Point], to: readonly [Point, Point]): void {
    this.#corner = null
    const turn = angleBetween(from, to)
    const turns = Math.abs(this.#turn) >= TURN_FROM
    this.#turn += turn
    const grow = distance(to) / Math.max(1, distance(from))
    this.#change((crop) => moved(crop, middleOf(from), middleOf(to), grow, turns ? turn : 0))
  }

  /** A wheel has no end to wait for, so it stops where the picture would settle. */
  zoom(at: Point, grow: number): void {
    this.#stopSettling()
    this.#change((crop, ground) => settled(moved(crop, at, at, grow), ground))
  }

  /** All fingers have left: the picture glides back until it fills the frame. */
  settle(): void {
    const start = this.state
    if (!start) return
    const target = settled(start.crop, start.ground)
    const began = performance.now()
    const step = (now: number) => {
      const part = Math.min(1, Math.max(0, (now - began) / SETTLE_MS))
      this.#change(() => (part < 1 ? between(start.crop, target, 1 - (1 - part) ** 3) : target))
      if (part < 1) this.#settling = requestAnimationFrame(step)
    }
    this.#settling = requestAnimationFrame(step)
  }

  /** What the frame cuts out, also when the picture is still on its way back. */
  result(): CropResult | null {
    this.#stopSettling()
    return this.state && resultOf(settled(this.state.crop, this.state.ground), this.state.ground)
  }

  #change(next: (crop: Crop, ground: CropGround) => Crop): void {
    if (this.state) this.patch({ crop: next(this.state.crop, this.state.ground) })
  }

  #stopSettling(): void {
    cancelAnimationFrame(this.#settling)
  }
}

const middleOf = ([a, b]: readonly [Point, Point]): Point => ({ x: (a.x + b.x) / 2, y: (a.y + b.y) / 2 })
const distance = ([a, b]: readonly [Point, Point]) => Math.hypot(b.x - a.x, b.y - a.y)

/** From -180 to 180. */
function angleBetween(from: readonly [Point, Point], to: readonly [Point, Point]): number {
  const angle = ([a, b]: readonly [Point, Point]) => Math.atan2(b.y - a.y, b.x - a.x)
  const turn = ((angle(to) - angle(from)) * 180) / Math.PI
  return turn > 180 ? turn - 360 : turn < -180 ? turn + 360 : turn
}
