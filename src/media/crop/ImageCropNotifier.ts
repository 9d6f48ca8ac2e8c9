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
/** From how many degrees on the picture turns. Two fingers never keep their angle quite, so small turns are ignored. */
const TURN_FROM = 8

interface ImageCropOptions {
  /** The frame's width divided by its height; null lets the user choose any shape. */
  readonly aspect: number | null
  /** What the picture covers at first: the whole surface, or only the frame. */
  readonly fills: 'surface' | 'frame'
}

export interface ImageCropState {
  readonly ground: CropGround
  readonly crop: Crop
}

/** A picture that the user moves, zooms and turns below a crop frame. Null until the picture's size is known. */
export class ImageCropNotifier extends Notifier<ImageCropState | null> {
  #corner: Corner | null = null
  /** How many degrees the fingers of this gesture have turned so far. */
  #turn = 0
  #settling = 0

  constructor(private readonly options: ImageCropOptions) {
    super(null)
  }

  lay(surface: Size, pixels: Size): void {
    this.#stopSettling()
    const ground = cropGround(surface, pixels, this.options.aspect)
    const crop = initialCrop(ground)
    // The scale 0.01 is smaller than allowed, so `settled` enlarges the picture just enough to fill the frame.
    this.publish({
      ground,
      crop: this.options.fills === 'frame' ? settled({ ...crop, scale: 0.01 }, ground) : crop,
    })
  }

  /** Begins a gesture. A finger on a corner of the frame then moves that corner, any other the picture. */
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

  /** Zooms with the mouse wheel. As a wheel has no end to wait for, the picture never leaves its limits. */
  zoom(at: Point, grow: number): void {
    this.#stopSettling()
    this.#change((crop, ground) => settled(moved(crop, at, at, grow), ground))
  }

  /** Lets the picture glide back until it fills the frame, after all fingers have left. */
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

  /** Gives the area inside the frame, as it is once the picture has glided back. */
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

/** How far the line between two fingers has turned, in degrees from -180 to 180. */
function angleBetween(from: readonly [Point, Point], to: readonly [Point, Point]): number {
  const angle = ([a, b]: readonly [Point, Point]) => Math.atan2(b.y - a.y, b.x - a.x)
  const turn = ((angle(to) - angle(from)) * 180) / Math.PI
  return turn > 180 ? turn - 360 : turn < -180 ? turn + 360 : turn
}
