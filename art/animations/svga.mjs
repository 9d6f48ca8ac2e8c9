import { deflateSync } from 'node:zlib'
import sharp from 'sharp'

// This file writes SVGA files: pictures that move, turn, grow and fade, frame by frame. An SVGA file is a deflated
// protobuf message, whose fields have numbers in place of names.

/** Writes a number with seven bits in each byte, the lowest first. */
function varint(value) {
  const bytes = []
  for (let rest = value; ; rest >>>= 7) {
    if (rest < 128) return Buffer.from([...bytes, rest])
    bytes.push((rest & 127) | 128)
  }
}
const whole = (number, value) => Buffer.concat([varint(number << 3), varint(value)])
const part = (number, ...parts) => {
  const body = Buffer.concat(parts.flat().map((one) => Buffer.from(one)))
  return Buffer.concat([varint((number << 3) | 2), varint(body.length), body])
}
/** The fields 1, 2, 3 … of a message; a field that is 0 is left out. */
const numbers = (...values) =>
  values.flatMap((value, at) => {
    if (value === 0) return []
    const field = Buffer.alloc(5)
    field[0] = ((at + 1) << 3) | 5
    field.writeFloatLE(value, 1)
    return [field]
  })

/** The matrix that puts a picture's middle at x and y, and turns it by so many degrees. */
function matrix({ width, height }, { x, y, scale = 1, turn = 0 }) {
  const [cos, sin] = [Math.cos, Math.sin].map((of) => of((turn * Math.PI) / 180) * scale)
  const [left, top] = [width / 2, height / 2]
  return [cos, sin, -sin, cos, x - cos * left + sin * top, y - sin * left - cos * top]
}

const frame = (sprite, state) =>
  part(
    2,
    numbers(state.opacity ?? 1),
    part(2, numbers(0, 0, sprite.width, sprite.height)),
    part(3, numbers(...matrix(sprite, state))),
    ...(sprite.clip ? [part(4, sprite.clip)] : []),
  )

/** Writes a movie as a file; `svga.d.mts` says what a movie is made of. */
export async function svga({ width, height, fps = 20, frames, pictures, sprites }) {
  const drawn = Object.entries(pictures).map(async ([key, svg]) => {
    const png = await sharp(Buffer.from(svg)).png().toBuffer()
    return part(3, part(1, key), part(2, png))
  })
  const moving = sprites.map((sprite) =>
    part(
      4,
      part(1, sprite.key),
      Array.from({ length: frames }, (_, at) => frame(sprite, sprite.at(at, at / Math.max(1, frames - 1)))),
    ),
  )
  const movie = [part(2, numbers(width, height), whole(3, fps), whole(4, frames))]
  return deflateSync(Buffer.concat([part(1, '2.0.0'), ...movie, ...(await Promise.all(drawn)), ...moving]))
}
