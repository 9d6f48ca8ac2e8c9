/** All lengths in this file are in px of the surface on which the picture lies, all angles in degrees. */

export interface Point {
  readonly x: number
  readonly y: number
}
export interface Size {
  readonly width: number
  readonly height: number
}
interface Rect {
  readonly left: number
  readonly top: number
  readonly right: number
  readonly bottom: number
}
export type Corner = 'topLeft' | 'topRight' | 'bottomLeft' | 'bottomRight'

export interface CropGround {
  readonly surface: Size
  /** The picture's size at scale 1, at which it covers the whole surface. */
  readonly picture: Size
  /** The frame's width divided by its height; null lets the user choose any shape. */
  readonly aspect: number | null
}

/** Where the frame is, and how the picture lies below it. */
export interface Crop {
  readonly frame: Rect
  /** The middle of the picture on the surface. */
  readonly middle: Point
  readonly scale: number
  readonly rotation: number
}

const MAX_SCALE = 2
const FRAME_PART = 0.9
const SMALLEST_PART = 0.1
/** How far beside a corner, in px, a finger still takes hold of it. */
const CORNER_REACH = 24

export function cropGround(surface: Size, pixels: Size, aspect: number | null): CropGround {
  const ratio = Math.max(surface.width / pixels.width, surface.height / pixels.height)
  return { surface, picture: { width: pixels.width * ratio, height: pixels.height * ratio }, aspect }
}

/** Puts the frame and the picture in the middle of the surface. */
export function initialCrop({ surface, aspect }: CropGround): Crop {
  const height = FRAME_PART * Math.min(surface.height, surface.width / (aspect ?? 1))
  const width = height * (aspect ?? 1)
  const middle = { x: surface.width / 2, y: surface.height / 2 }
  const frame = {
    left: middle.x - width / 2,
    top: middle.y - height / 2,
    right: middle.x + width / 2,
    bottom: middle.y + height / 2,
  }
  return { frame, middle, scale: 1, rotation: 0 }
}

/** Moves the picture with the fingers. Two fingers also zoom it by `grow` and turn it by `turn`. */
export function moved(crop: Crop, from: Point, to: Point, grow = 1, turn = 0): Crop {
  const arm = turned({ x: (crop.middle.x - from.x) * grow, y: (crop.middle.y - from.y) * grow }, turn)
  return {
    ...crop,
    middle: { x: to.x + arm.x, y: to.y + arm.y },
    scale: crop.scale * grow,
    rotation: crop.rotation + turn,
  }
}

/** Moves a corner of the frame with the finger; the opposite corner stays. */
export function withCornerMoved(crop: Crop, ground: CropGround, corner: Corner, by: Point): Crop {
  const { frame } = crop
  const { surface, aspect } = ground
  const isLeft = corner === 'topLeft' || corner === 'bottomLeft'
  const isTop = corner === 'topLeft' || corner === 'topRight'
  const room = {
    width: isLeft ? frame.right : surface.width - frame.left,
    height: isTop ? frame.bottom : surface.height - frame.top,
  }
  const smallest = { width: SMALLEST_PART * surface.width, height: SMALLEST_PART * surface.height }
  const wanted = sizeOf(frame)
  let width = wanted.width + (isLeft ? -by.x : by.x)
  let height = wanted.height + (isTop ? -by.y : by.y)
  if (aspect) {
    width = clamp(width, smallest.width, Math.min(room.width, room.height * aspect))
    height = width / aspect
  } else {
    width = clamp(width, smallest.width, room.width)
    height = clamp(height, smallest.height, room.height)
  }
  return {
    ...crop,
    frame: {
      left: isLeft ? frame.right - width : frame.left,
      right: isLeft ? frame.right : frame.left + width,
      top: isTop ? frame.bottom - height : frame.top,
      bottom: isTop ? frame.bottom : frame.top + height,
    },
  }
}

/** Gives the nearest position at which the picture fills the whole frame and isn't zoomed in too far. */
export function settled(crop: Crop, ground: CropGround): Crop {
  const { picture } = ground
  const covered = coveredSize(crop)
  const smallest = Math.max(covered.width / picture.width, covered.height / picture.height)
  const scale = clamp(crop.scale, Math.min(smallest, MAX_SCALE), MAX_SCALE)
  const centre = centreOf(crop.frame)
  const resized = moved(crop, centre, centre, scale / crop.scale)
  const place = frameOnPicture(resized)
  const slack = {
    x: Math.max(0, (picture.width * scale - covered.width) / 2),
    y: Math.max(0, (picture.height * scale - covered.height) / 2),
  }
  const arm = turned(
    { x: clamp(place.x, -slack.x, slack.x), y: clamp(place.y, -slack.y, slack.y) },
    crop.rotation,
  )
  return { ...resized, scale, middle: { x: centre.x - arm.x, y: centre.y - arm.y } }
}

/** Gives a position on the way between two others; the frame and the angle are those of the second. */
export function between(from: Crop, to: Crop, part: number): Crop {
  const mix = (a: number, b: number) => a + (b - a) * part
  return {
    ...to,
    scale: mix(from.scale, to.scale),
    middle: { x: mix(from.middle.x, to.middle.x), y: mix(from.middle.y, to.middle.y) },
  }
}

export function cornerAt({ frame }: Crop, { x, y }: Point): Corner | null {
  const corners: [Corner, number, number][] = [
    ['topLeft', frame.left, frame.top],
    ['topRight', frame.right, frame.top],
    ['bottomLeft', frame.left, frame.bottom],
    ['bottomRight', frame.right, frame.bottom],
  ]
  const hit = corners.find(
    ([, left, top]) => Math.abs(x - left) <= CORNER_REACH && Math.abs(y - top) <= CORNER_REACH,
  )
  return hit?.[0] ?? null
}

export interface CropResult {
  /** The area inside the frame, in fractions of the unturned picture. */
  readonly area: Rect
  /** The frame's shorter side as a fraction of the surface, divided by the picture's scale. */
  readonly cropScale: number
  /** The middle of the frame, measured from the top left corner of the unturned picture. */
  readonly centerX: number
  readonly centerY: number
  readonly rotation: number
}

export function resultOf(crop: Crop, { surface, picture }: CropGround): CropResult {
  const frame = sizeOf(crop.frame)
  const drawn = { width: picture.width * crop.scale, height: picture.height * crop.scale }
  const place = frameOnPicture(crop)
  const centerX = place.x + drawn.width / 2
  const centerY = place.y + drawn.height / 2
  return {
    area: {
      left: Math.max(0, (centerX - frame.width / 2) / drawn.width),
      top: Math.max(0, (centerY - frame.height / 2) / drawn.height),
      right: (centerX + frame.width / 2) / drawn.width,
      bottom: (centerY + frame.height / 2) / drawn.height,
    },
    cropScale: Math.min(frame.width / surface.width, frame.height / surface.height) / crop.scale,
    centerX,
    centerY,
    rotation: crop.rotation,
  }
}

/** Gives the middle of the frame as seen from the picture's middle, along the picture's own sides. */
function frameOnPicture({ frame, middle, rotation }: Crop): Point {
  const centre = centreOf(frame)
  return turned({ x: centre.x - middle.x, y: centre.y - middle.y }, -rotation)
}

/** Gives the size of the area on the unturned picture that a frame covers when the picture is turned. */
function coveredSize({ frame, rotation }: Crop): Size {
  const { width, height } = sizeOf(frame)
  const cos = Math.abs(Math.cos(radians(rotation)))
  const sin = Math.abs(Math.sin(radians(rotation)))
  return { width: width * cos + height * sin, height: width * sin + height * cos }
}

function turned({ x, y }: Point, angle: number): Point {
  const cos = Math.cos(radians(angle))
  const sin = Math.sin(radians(angle))
  return { x: x * cos - y * sin, y: x * sin + y * cos }
}

const radians = (degrees: number) => (degrees * Math.PI) / 180
const clamp = (value: number, low: number, high: number) => Math.max(low, Math.min(value, high))
const sizeOf = (box: Rect): Size => ({ width: box.right - box.left, height: box.bottom - box.top })
const centreOf = (box: Rect): Point => ({ x: (box.left + box.right) / 2, y: (box.top + box.bottom) / 2 })
