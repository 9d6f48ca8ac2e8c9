import { expect, test } from 'vitest'
import { chatPictureSize } from './chatPictureSize'

test.each([
  [1000, 1000, 135, 135],
  [150, 150, 150, 150],
  [80, 80, 100, 100],
  [600, 1200, 100, 200],
  [2000, 1000, 210, 105],
  [100, 180, 100, 180],
  [0, 500, 135, 135],
])('a chat shows %d x %d as %d x %d', (width, height, w, h) => {
  expect(chatPictureSize(width, height, 390)).toEqual({ width: w, height: h })
})
