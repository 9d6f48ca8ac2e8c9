import sharp from 'sharp'
import { expect, test } from 'vitest'
import { webpTimes, withLoopCount } from './webpTimes'

const dot = (red: number) =>
  sharp({ create: { width: 8, height: 8, channels: 3, background: { r: red, g: 0, b: 9 } } })

test('the time of a round is read from the file, and its number of rounds is changed in a copy', async () => {
  const pictures = await Promise.all([0, 90, 200].map((red) => dot(red).png().toBuffer()))
  const bytes = await sharp(pictures, { join: { animated: true } })
    .webp({ delay: [40, 50, 110], loop: 0 })
    .toBuffer()
  expect(webpTimes(bytes).roundMs).toBe(200)
  const twice = withLoopCount(bytes, 2)
  expect([(await sharp(twice).metadata()).loop, (await sharp(bytes).metadata()).loop]).toEqual([2, 0])
  expect(webpTimes(await dot(9).webp().toBuffer())).toEqual({ roundMs: 0, loopCountAt: -1 })
  for (let length = 0; length < bytes.length; length += 7) webpTimes(bytes.subarray(0, length))
})
