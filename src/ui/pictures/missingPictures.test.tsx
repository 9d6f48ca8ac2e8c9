// @vitest-environment happy-dom

import { act, cleanup, fireEvent, render, renderHook, screen } from '@testing-library/react'
import { useLayoutEffect } from 'react'
import { afterEach, expect, test, vi } from 'vitest'
import { moments } from '~/core/moments'
import { CoveredContext } from '../useShown'
import { AiMark } from './AiMark'
import { NetworkImageView } from './NetworkImageView'
import { useLoadedPicture } from './useLoadedPicture'

afterEach(cleanup)

test('a missing picture has a sign, unless its place wants nothing there', () => {
  const { container, rerender } = render(<NetworkImageView url="" />)
  expect(container.querySelector('svg')).toBeTruthy()
  rerender(<NetworkImageView url="" errorView={null} />)
  expect(container.querySelector('svg')).toBeNull()
})

test('a lost picture is asked for again, ever more seldom, and whenever its page comes back to the front', async () => {
  vi.useFakeTimers()
  const page = (covered: boolean) => (
    <CoveredContext value={covered}>
      <NetworkImageView url="https://a/entrance.png" label="附近" errorView="损坏" />
    </CoveredContext>
  )
  const { rerender } = render(page(false))
  const picture = () => screen.queryByRole('img', { name: '附近' })
  /** Lets the picture fail, and gives the seconds until it is asked for again. */
  const failFor = async (patience: number) => {
    fireEvent.error(picture() ?? expect.fail())
    for (let seconds = 0; seconds <= patience; seconds++) {
      expect(screen.getByText('损坏')).toBeTruthy()
      if (picture()) return seconds
      await act(() => vi.advanceTimersByTimeAsync(1000))
    }
    return null
  }
  const pauses: (number | null)[] = [await failFor(600), await failFor(600)]
  expect(pauses[0]).toBe(5)

  // Nobody sees it under another page.
  rerender(page(true))
  expect(await failFor(600)).toBeNull()
  rerender(page(false))
  for (let time = 0; time < 4; time++) pauses.push(await failFor(600))
  const asked = pauses.filter((pause) => pause !== null)
  expect([asked.length, asked]).toEqual([5, asked.toSorted((a, b) => a - b)])
  expect(pauses.at(-1)).toBeNull()

  rerender(page(true))
  rerender(page(false))
  fireEvent.load(picture() ?? expect.fail())
  expect(screen.queryByText('损坏')).toBeNull()
  vi.useRealTimers()
})

/** The pictures that the app asks for by itself. */
function askedPictures(): HTMLImageElement[] {
  const asked: HTMLImageElement[] = []
  vi.spyOn(HTMLImageElement.prototype, 'src', 'set').mockImplementation(function (this: HTMLImageElement) {
    asked.push(this)
  })
  return asked
}

test('a lost portrait beside the messages is asked for again too', async () => {
  vi.useFakeTimers()
  const asked = askedPictures()
  const { result } = renderHook(() => useLoadedPicture('https://a/portrait.png'))
  fireEvent.error(asked[0] ?? expect.fail())
  await act(() => vi.advanceTimersByTimeAsync(5000))
  fireEvent.load(asked[1] ?? expect.fail())
  expect(result.current).toBe('https://a/portrait.png')
  vi.restoreAllMocks()
  vi.useRealTimers()
})

test('a message that is drawn just as the portrait of another one comes has it too', () => {
  const asked = askedPictures()
  const url = 'https://a/same-portrait.png'
  renderHook(() => useLoadedPicture(url))
  const { result } = renderHook(() => {
    useLayoutEffect(() => void fireEvent.load(asked[0] ?? expect.fail()), [])
    return useLoadedPicture(url)
  })
  for (const picture of asked) fireEvent.load(picture)
  expect(result.current).toBe(url)
  vi.restoreAllMocks()
})

test('a companion is marked also while the picture of the mark is missing, which is asked for again', async () => {
  vi.useFakeTimers()
  render(<AiMark name="mark.png" />)
  const picture = screen.getByRole('img', { name: 'AI' })
  /** Lets the picture fail, and tells whether the app asks for it again by then. */
  const isAskedAfter = async (wait: () => Promise<unknown>) => {
    fireEvent.error(picture)
    expect(screen.getByText('AI')).toBeTruthy()
    await act(wait)
    return picture.hasAttribute('src')
  }
  expect(await isAskedAfter(() => vi.advanceTimersByTimeAsync(5000))).toBe(true)
  expect(await isAskedAfter(moments.heartbeat.run)).toBe(true)
  // The file may not exist at all.
  expect(await isAskedAfter(moments.heartbeat.run)).toBe(false)
  await act(moments.networkBack.run)
  fireEvent.load(picture)
  expect(screen.queryByText('AI')).toBeNull()
  vi.useRealTimers()
})
