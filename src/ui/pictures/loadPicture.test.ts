import { afterEach, expect, test, vi } from 'vitest'
import { loadPicture } from './loadPicture'

afterEach(() => vi.unstubAllGlobals())

test.each([
  [1000, 1],
  [16_000, 0],
])('a picture %i pixels wide and high is decoded %i times', async (side, times) => {
  const decode = vi.fn(async () => {})
  class Picture {
    readonly naturalWidth = side
    readonly naturalHeight = side
    readonly decode = decode
    onload = () => {}
    set src(_: string) {
      queueMicrotask(() => this.onload())
    }
  }
  vi.stubGlobal('Image', Picture)
  await loadPicture(new Blob(['webp']), new AbortController().signal).catch(() => {})
  expect(decode).toHaveBeenCalledTimes(times)
})
