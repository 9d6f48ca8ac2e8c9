import { expect, test, vi } from 'vitest'
import { inOwnFrame, takeFrame } from './ownFrame'

test('each work has a frame of its own, unless it finds nothing to do; one that is taken is left out', () => {
  const frames: (() => void)[] = []
  vi.stubGlobal('requestAnimationFrame', (draw: () => void) => frames.push(draw))
  const done: string[] = []
  const work = (name: string, finds = true) => inOwnFrame(() => (finds ? done.push(name) : false))
  const afterFrame = () => {
    frames.shift()?.()
    return done.join(' ')
  }

  work('first')
  work('nothing', false)
  work('second')
  work('third')
  expect(afterFrame()).toBe('first')
  takeFrame()
  expect(afterFrame()).toBe('first')
  expect(afterFrame()).toBe('first second')
  expect(afterFrame()).toBe('first second third')
  expect(frames).toEqual([])
  vi.unstubAllGlobals()
})
