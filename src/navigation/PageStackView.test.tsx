// @vitest-environment happy-dom
import { act, cleanup, render, screen } from '@testing-library/react'
import { useContext, useEffect } from 'react'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { isLoggedInProvider, sessionLoadedProvider, startupFinishedProvider } from '~/core/session'
import { installFakePlatform } from '~/platform/fake/FakePlatform'
import { pageStack } from './navigation'
import { PageStackView } from './PageStackView'
import { PageContext, useBack, usePage, usePageCovered, usePageShown } from './usePage'

const heard = vi.fn()
let signal: AbortSignal

function Scratch() {
  const page = usePage()
  const { path, ...location } = useContext(PageContext)!
  const query = new URLSearchParams(location.query)
  usePageCovered(() => heard(`${path} covered`))
  usePageShown(() => heard(`${path} shown`))
  useBack(() => query.get('keep') === '1')
  signal = page.signal
  useEffect(() => {
    if (location.query.includes('fails')) return () => JSON.parse('a fault')
  }, [location.query])
  return (
    <button
      type="button"
      aria-label={query.get('label') ?? undefined}
      onClick={() => page.pop(query.get('result'))}
    >
      {`${path} ${page.covered ? 'below' : 'above'}`}
    </button>
  )
}

beforeEach(() => {
  vi.useFakeTimers()
  installFakePlatform()
  startupFinishedProvider.set(true)
  sessionLoadedProvider.set(true)
  isLoggedInProvider.set(true)
  pageStack.go('/')
  render(<PageStackView draw={() => <Scratch />} />)
})
afterEach(() => {
  cleanup()
  vi.useRealTimers()
})

const texts = () => screen.getAllByRole('button', { hidden: true }).map((button) => button.textContent)

it('keeps a covered page alive and out of reach, and gives each page its own location', async () => {
  const result = pageStack.push('/about-us?result=7')
  await act(() => vi.advanceTimersByTimeAsync(300))
  expect(texts()).toEqual(['/ below', '/about-us above'])
  expect(screen.getByText('/ below').closest('section')?.inert).toBe(true)
  expect(heard.mock.calls.flat()).toEqual(['/ covered'])

  const top = signal
  await act(async () => screen.getByText('/about-us above').click())
  expect(await result).toBe('7')
  expect(top.aborted).toBe(true)
  await act(() => vi.advanceTimersByTimeAsync(300))
  expect(texts()).toEqual(['/ above'])
  expect(heard.mock.calls.flat()).toEqual(['/ covered', '/ shown'])
})

/** A tap that the page hears of now, though the finger has touched the screen some time ago. */
const tap = (ago = 0) => {
  const click = new MouseEvent('click', { bubbles: true, detail: 1 })
  Object.defineProperty(click, 'timeStamp', { value: performance.now() - ago })
  return act(async () => void screen.getByText(/above/).dispatchEvent(click))
}
const paths = () => pageStack.pages.map(({ path }) => path)
const wait = () => act(() => vi.advanceTimersByTimeAsync(400))

it('keeps the second tap of a double tap off a page that has opened, or come back, through the first', async () => {
  await act(async () => void pageStack.push('/settings'))
  await wait()
  await act(async () => void pageStack.push('/about-us'))
  await tap()
  await wait()
  await tap(200)
  expect(paths()).toEqual(['/', '/settings', '/about-us'])
  await tap()
  await tap()
  expect(paths()).toEqual(['/', '/settings'])
  await wait()
  await tap()
  expect(paths()).toEqual(['/'])

  const saved = ['/', '/settings', '/about-us'].map((location) => ({ key: location, location }))
  await act(async () => pageStack.restore(saved))
  await tap()
  await wait()
  await tap()
  await tap()
  expect(paths()).toEqual(['/', '/settings'])
})

it('lets the user go back as fast as they can tap', async () => {
  await act(async () => void pageStack.push('/settings?label=返回'))
  await act(async () => void pageStack.push('/about-us?label=返回'))
  await wait()
  await tap()
  await tap()
  expect(paths()).toEqual(['/'])
})

it('lets a page answer the back key', async () => {
  await act(async () => void pageStack.push('/chat/1?keep=1'))
  expect(pageStack.back()).toBe('handled')
  expect(pageStack.pages).toHaveLength(2)
})

it('lets a page fail as it closes without harm to the others', async () => {
  void pageStack.push('/about-us?fails=1')
  void pageStack.push('/settings')
  await act(() => vi.advanceTimersByTimeAsync(300))
  const pages = screen.getAllByRole('button', { hidden: true })
  await act(async () => pageStack.close(pageStack.pages[1]?.key ?? ''))
  expect(screen.getAllByRole('button', { hidden: true })).toEqual([pages[0], pages[2]])
})
