import { describe, expect, test } from 'vitest'
import {
  type Corner,
  type Crop,
  cornerAt,
  cropGround,
  initialCrop,
  moved,
  resultOf,
  settled,
  withCornerMoved,
} from './cropGeometry'

const surface = { width: 400, height: 800 }
const landscape = cropGround(surface, { width: 4000, height: 2000 }, 1)
const start = initialCrop(landscape)
const centre = { x: 200, y: 400 }
const rounded = (value: object): unknown =>
  JSON.parse(
    JSON.stringify(value, (_, one) => (typeof one === 'number' ? Math.round(one * 1000) / 1000 + 0 : one)),
  )

/** Whether the picture covers the whole frame. */
function isCovered({ frame, middle, scale, rotation }: Crop): boolean {
  const angle = (-rotation * Math.PI) / 180
  return [frame.left, frame.right].every((x) =>
    [frame.top, frame.bottom].every((y) => {
      const [dx, dy] = [x - middle.x, y - middle.y]
      const along = dx * Math.cos(angle) - dy * Math.sin(angle)
      const across = dx * Math.sin(angle) + dy * Math.cos(angle)
      const { width, height } = landscape.picture
      return Math.abs(along) <= (width * scale) / 2 + 0.01 && Math.abs(across) <= (height * scale) / 2 + 0.01
    }),
  )
}

test('the picture covers the surface and the frame takes nine tenths of its narrow side', () => {
  expect(rounded(landscape.picture)).toEqual({ width: 1600, height: 800 })
  expect(start.frame).toEqual({ left: 20, top: 220, right: 380, bottom: 580 })
  const wide = initialCrop(cropGround({ width: 800, height: 400 }, { width: 10, height: 10 }, 1))
  expect(wide.frame).toEqual({ left: 220, top: 20, right: 580, bottom: 380 })
})

test.each<[string, (crop: Crop) => Crop]>([
  ['moved away', (crop) => moved(crop, centre, { x: 3000, y: -3000 })],
  ['turned at the smallest size', (crop) => moved(crop, centre, centre, 0.45, 30)],
  ['shrunk and turned', (crop) => moved(crop, centre, centre, 0.1, 45)],
  ['turned over and moved', (crop) => moved(moved(crop, centre, centre, 0.6, 170), centre, { x: 0, y: 900 })],
])('a picture that was %s settles over the whole frame', (_, gesture) => {
  const crop = gesture(start)
  expect(isCovered(crop)).toBe(false)
  expect(isCovered(settled(crop, landscape))).toBe(true)
})

test('a picture settles between the frame and twice the surface, and otherwise stays', () => {
  expect(settled(moved(start, centre, centre, 3), landscape).scale).toBe(2)
  expect(settled(moved(start, centre, centre, 0.01), landscape).scale).toBeCloseTo(360 / 800)
  const inside = moved(start, centre, { x: 260, y: 420 }, 1.5)
  expect(rounded(settled(inside, landscape))).toEqual(rounded(inside))
})

test('what lies between two fingers stays between them', () => {
  const from = { x: 100, y: 300 }
  const crop = moved(start, from, { x: 150, y: 350 }, 2, 90)
  // The picture's middle was 100 px right of the fingers and 100 px below. Now it is 200 px each, after a quarter turn.
  expect(rounded(crop.middle)).toEqual({ x: -50, y: 550 })
})

describe('a corner', () => {
  test.each<[string, Corner, number, number, number[]]>([
    ['follows the finger', 'bottomRight', -100, 0, [20, 220, 280, 480]],
    ['keeps the one across from it', 'topLeft', 100, 0, [120, 320, 380, 580]],
    ['stops at a tenth of the surface', 'topRight', -1000, 0, [20, 540, 60, 580]],
    ['stops at the edge', 'bottomLeft', -1000, 0, [0, 220, 380, 600]],
  ])('%s', (_, corner, x, y, [left, top, right, bottom]) => {
    expect(withCornerMoved(start, landscape, corner, { x, y }).frame).toEqual({ left, top, right, bottom })
  })

  test('moves both ways where the frame has no fixed shape', () => {
    const free = { ...landscape, aspect: null }
    const { frame } = withCornerMoved(start, free, 'bottomRight', { x: -50, y: 9000 })
    expect(frame).toEqual({ left: 20, top: 220, right: 330, bottom: 800 })
  })

  test.each([
    [{ x: 40, y: 240 }, 'topLeft'],
    [{ x: 356, y: 600 }, 'bottomRight'],
    [{ x: 45, y: 240 }, null],
    [centre, null],
  ])('at %j is %s', (point, corner) => expect(cornerAt(start, point)).toBe(corner))
})

test('the result tells the piece in fractions of the picture', () => {
  const crop = settled(moved(start, centre, { x: 2000, y: 400 }), landscape)
  expect(rounded(resultOf(crop, landscape))).toEqual({
    area: { left: 0, top: 0.275, right: 0.225, bottom: 0.725 },
    cropScale: 0.45,
    centerX: 180,
    centerY: 400,
    rotation: 0,
  })
})
