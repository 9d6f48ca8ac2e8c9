import { inflateSync } from 'node:zlib'
import sharp from 'sharp'
import { expect, test, vi } from 'vitest'
import { svga } from '../../../../art/animations/svga.mjs'
import { readSvga } from './readSvga'

vi.stubGlobal('Path2D', class {})

const dot =
  '<svg xmlns="http://www.w3.org/2000/svg" width="40" height="20"><rect width="40" height="20"/></svg>'
const file = () =>
  svga({
    width: 300,
    height: 200,
    frames: 3,
    pictures: { dot },
    sprites: [
      { key: 'dot', width: 40, height: 20, at: (frame) => ({ x: 100, y: 50, turn: frame * 90, scale: 2 }) },
      { key: 'slot', width: 0, height: 0, at: (_, part) => ({ x: 0, y: 0, opacity: 1 - part }) },
    ],
  })

test('a file that was written is read again, with each picture where it belongs', async () => {
  const { files, sprites, ...movie } = readSvga(inflateSync(await file()))
  expect(movie).toEqual({ width: 300, height: 200, fps: 20, frames: 3 })
  expect(await sharp(files.get('dot')).metadata()).toMatchObject({ width: 40, height: 20 })
  expect(sprites.map(({ key, frames }) => [key, frames.map(({ opacity }) => opacity)])).toEqual([
    ['dot', [1, 1, 1]],
    ['slot', [1, 0.5, 0]],
  ])
  for (const { matrix, width, height } of sprites[0]?.frames ?? []) {
    const [a, b, c, d, x, y] = matrix
    expect(a * (width / 2) + c * (height / 2) + x).toBeCloseTo(100, 4)
    expect(b * (width / 2) + d * (height / 2) + y).toBeCloseTo(50, 4)
  }
})

test('a broken file fails at once', async () => {
  const bytes = inflateSync(await file())
  for (const length of [0, 4, 12, bytes.length - 1]) {
    expect(() => readSvga(bytes.subarray(0, length)), `${length} bytes`).toThrow()
  }
})
