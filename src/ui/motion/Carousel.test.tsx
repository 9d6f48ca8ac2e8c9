// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { isForeground } from '~/core/appState'
import { stubSight } from '~/testing/stubSight'
import { CoveredContext, TabContext } from '../useShown'
import { Carousel } from './Carousel'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => {
  cleanup()
  isForeground.set(true)
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

test('turns by itself only while the user can see it, and not away from the focus', async () => {
  const see = stubSight()
  let shown = 0
  const onShow = (index: number) => {
    shown = index
  }
  const draw = ({ covered = false, tabShown = true } = {}) => (
    <CoveredContext value={covered}>
      <TabContext value={tabShown}>
        <Carousel
          slides={['一', '二', '三'].map((word) => (
            <button type="button" key={word}>
              {word}
            </button>
          ))}
          onShow={onShow}
        />
      </TabContext>
    </CoveredContext>
  )
  const { rerender } = render(draw())
  const slide = () => screen.getByRole('button', { name: '二' })
  const turns = async () => {
    fireEvent.pointerDown(document.body)
    const before = shown
    await act(() => vi.advanceTimersByTimeAsync(4000))
    return shown !== before
  }
  expect(await turns(), 'not known to be in sight').toBe(false)
  see(1)
  expect(await turns()).toBe(true)

  const hidings: Record<string, [hide: () => void, show: () => void]> = {
    'scrolled away': [() => see(0), () => see(1)],
    'on a covered page': [() => rerender(draw({ covered: true })), () => rerender(draw())],
    'in another tab': [() => rerender(draw({ tabShown: false })), () => rerender(draw())],
    'with the focus in it': [() => slide().focus(), () => slide().blur()],
    'in the background': [() => act(() => isForeground.set(false)), () => act(() => isForeground.set(true))],
  }
  for (const [how, [hide, show]] of Object.entries(hidings)) {
    hide()
    expect(await turns(), how).toBe(false)
    show()
    expect(await turns(), `no longer ${how}`).toBe(true)
  }

  await act(() => vi.advanceTimersByTimeAsync(20_000))
  const rested = shown
  await act(() => vi.advanceTimersByTimeAsync(20_000))
  expect(shown, 'all have come by since the last touch').toBe(rested)
  expect(await turns()).toBe(true)
})
