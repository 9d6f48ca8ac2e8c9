// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render } from '@testing-library/react'
import { afterEach, expect, test, vi } from 'vitest'
import { painted } from '~/core/afterPaint'
import { comesFirst } from '~/core/comesFirst'
import { moments } from '~/core/moments'
import { soon } from '~/testing/soon'
import { stubSight } from '~/testing/stubSight'
import { LottieStill } from './LottieStill'
import { LottieView } from './LottieView'

/** Makes a stand-in for an animation of the player. As there, no listener can be removed once it is destroyed. */
function newAnimation() {
  type Listener = readonly [event: string, run: () => void]
  let listeners: Listener[] | null = []
  return {
    totalFrames: 30,
    ended: () => {
      for (const [event, run] of listeners ?? []) if (event === 'loopComplete') run()
    },
    addEventListener: (...added: Listener) => {
      listeners?.push(added)
      return () => {
        if (!listeners) throw new TypeError('The animation is destroyed')
        listeners = listeners.filter((one) => one !== added)
      }
    },
    play: vi.fn(),
    pause: vi.fn(),
    destroy: vi.fn(() => {
      listeners = null
    }),
    goToAndStop: vi.fn(),
    setSubframe: vi.fn(),
  }
}

const player = vi.hoisted(() => ({ loadAnimation: vi.fn() }))
vi.mock('lottie-web/build/player/lottie_light_canvas', () => ({ default: player }))
afterEach(() => {
  cleanup()
  vi.useRealTimers()
  vi.unstubAllGlobals()
  player.loadAnimation.mockReset()
})

test('users who want less motion see the start of what never ends, and the end of all else', async () => {
  const animation = newAnimation()
  player.loadAnimation.mockReturnValue(animation)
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

test('on a page that opens, what the user waits for comes before its animations', async () => {
  player.loadAnimation.mockReturnValue(newAnimation())
  const fetch = vi.fn(async () => Response.json({ layers: [] }))
  vi.stubGlobal('fetch', fetch)
  let come = () => {}
  comesFirst(
    new Promise<void>((resolve) => {
      come = resolve
    }),
  )
  render(<LottieView name="tab.json" />)
  await act(painted)
  expect(fetch).not.toHaveBeenCalled()
  come()
  await act(() => soon(() => expect(player.loadAnimation).toHaveBeenCalledOnce()))
})

test('an animation that the network has lost comes once it is back', async () => {
  const animation = newAnimation()
  player.loadAnimation.mockReturnValue(animation)
  const fetch = vi.fn().mockRejectedValueOnce(new TypeError('Failed to fetch'))
  fetch.mockImplementation(async () => Response.json({ layers: [] }))
  vi.stubGlobal('fetch', fetch)

  render(<LottieView name="gift.json" loop={false} />)
  await act(() => soon(() => expect(fetch).toHaveBeenCalledTimes(1)))
  await act(async () => {})
  expect(player.loadAnimation).not.toHaveBeenCalled()

  void moments.networkBack.run()
  await act(() => soon(() => expect(player.loadAnimation).toHaveBeenCalledTimes(1)))
  expect(animation.play).toHaveBeenCalledTimes(1)
  void moments.networkBack.run()
  await act(async () => {})
  expect(player.loadAnimation).toHaveBeenCalledTimes(1)
})

test('a still picture that the network has lost comes once it is back', async () => {
  player.loadAnimation.mockReturnValue(newAnimation())
  const fetch = vi.fn().mockRejectedValueOnce(new TypeError('Failed to fetch'))
  fetch.mockImplementation(async () => Response.json({ layers: [] }))
  vi.stubGlobal('fetch', fetch)
  vi.spyOn(HTMLCanvasElement.prototype, 'getContext').mockReturnValue({} as never)
  vi.spyOn(HTMLCanvasElement.prototype, 'toDataURL').mockReturnValue('data:image/png,heart')

  const { container } = render(<LottieStill name="heart.json" width={24} height={24} />)
  await act(() => soon(() => expect(fetch).toHaveBeenCalledTimes(1)))
  await act(async () => {})
  await act(() => moments.networkBack.run())
  expect(container.querySelector('img')?.src).toBe('data:image/png,heart')
})

test.each([
  { restless: false, means: 'rests at the end of a round while nobody touches the phone' },
  { restless: true, means: 'goes on when it says that something is going on' },
])('what moves without end $means', async ({ restless }) => {
  vi.stubGlobal('fetch', async () => Response.json({ layers: [] }))
  const see = stubSight()
  const animation = newAnimation()
  player.loadAnimation.mockReturnValue(animation)
  render(<LottieView name="hand.json" restless={restless} />)
  await act(() => soon(() => expect(player.loadAnimation).toHaveBeenCalled()))
  vi.useFakeTimers()
  see(1)
  const touch = () => fireEvent.pointerDown(document.body)
  touch()
  await act(() => vi.advanceTimersByTimeAsync(9000))
  animation.ended()
  expect(animation.goToAndStop).not.toHaveBeenCalled()

  await act(() => vi.advanceTimersByTimeAsync(2000))
  animation.ended()
  expect(animation.goToAndStop.mock.calls).toEqual(restless ? [] : [[0, true]])

  animation.play.mockClear()
  touch()
  expect(animation.play).toHaveBeenCalledTimes(restless ? 0 : 1)
  animation.ended()
  expect(animation.goToAndStop).toHaveBeenCalledTimes(restless ? 0 : 1)

  see(0)
  expect(animation.pause).toHaveBeenCalled()
})

test('a resting animation can give way to another, and can go', async () => {
  vi.stubGlobal('fetch', async () => Response.json({ layers: [] }))
  const see = stubSight()
  player.loadAnimation.mockImplementation(newAnimation)
  const { rerender, unmount } = render(<LottieView name="level1.json" />)
  await act(() => soon(() => expect(player.loadAnimation).toHaveBeenCalledTimes(1)))
  vi.useFakeTimers()
  see(1)
  fireEvent.pointerDown(document.body)
  await act(() => vi.advanceTimersByTimeAsync(11_000))
  vi.useRealTimers()

  rerender(<LottieView name="level2.json" />)
  await act(() => soon(() => expect(player.loadAnimation).toHaveBeenCalledTimes(2)))
  unmount()
  for (const { value } of player.loadAnimation.mock.results) expect(value.destroy).toHaveBeenCalledOnce()
})
