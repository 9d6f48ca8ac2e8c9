// @vitest-environment happy-dom
import { act, cleanup, render } from '@testing-library/react'
import { afterEach, expect, test, vi } from 'vitest'
import { moments } from '~/core/moments'
import { soon } from '~/testing/soon'
import { LottieView } from './LottieView'

const player = vi.hoisted(() => ({ loadAnimation: vi.fn() }))
vi.mock('lottie-web/build/player/lottie_light_canvas', () => ({ default: player }))
afterEach(() => {
  cleanup()
  vi.unstubAllGlobals()
})

test('users who want less motion see the start of what never ends, and the end of all else', async () => {
  const animation = { addEventListener: vi.fn(), play: vi.fn(), destroy: vi.fn(), goToAndStop: vi.fn() }
  player.loadAnimation.mockReturnValue(Object.assign(animation, { totalFrames: 30 }))
  vi.stubGlobal('fetch', async () => Response.json({ layers: [] }))
  vi.stubGlobal('matchMedia', () => ({ matches: true }))

  for (const [loop, frame] of [
    [true, 0],
    [false, 29],
  ] as const) {
    render(<LottieView name="wave.json" loop={loop} />)
    await act(() => soon(() => expect(player.loadAnimation).toHaveBeenCalledOnce()))
    expect(animation.goToAndStop).toHaveBeenLastCalledWith(frame, true)
    player.loadAnimation.mockClear()
  }
  expect(animation.play).not.toHaveBeenCalled()
})

test('an animation that the network has lost comes once it is back', async () => {
  const animation = { addEventListener: vi.fn(), play: vi.fn(), destroy: vi.fn() }
  player.loadAnimation.mockReturnValue(animation)
  const fetch = vi.fn().mockRejectedValueOnce(new TypeError('Failed to fetch'))
  fetch.mockImplementation(async () => Response.json({ layers: [] }))
  vi.stubGlobal('fetch', fetch)

  render(<LottieView name="gift.json" loop={false} />)
  await act(() => soon(() => expect(fetch).toHaveBeenCalledTimes(1)))
  await act(async () => {})
  expect(player.loadAnimation).not.toHaveBeenCalled()

  moments.networkBack.run()
  await act(() => soon(() => expect(player.loadAnimation).toHaveBeenCalledTimes(1)))
  expect(animation.play).toHaveBeenCalledTimes(1)
  moments.networkBack.run()
  await act(async () => {})
  expect(player.loadAnimation).toHaveBeenCalledTimes(1)
})
