import { createContext, useContext, useEffect, useRef } from 'react'
import { CoveredContext } from '~/ui/useShown'
import { frames } from './frames'
import { appRouteObserver, pageStack } from './navigation'
import type { Page } from './Page'

export const PageContext = createContext<Page | null>(null)

function useOwnPage(): Page {
  const page = useContext(PageContext)
  if (!page) throw new Error('This view stands outside the pages')
  return page
}

export interface PageHandle {
  /** Aborts when the page is closed. Hand it to whatever the page waits for. */
  readonly signal: AbortSignal
  /** Whether another page lies over this one. */
  readonly covered: boolean
  /** Closes this page, even if another is on top, with a result for its opener. */
  pop(result?: unknown): void
  /** Changes the query of this page's location, which a reload opens again. The page stays alive and gets new props. */
  setQuery(query: string): void
  /** Forgets what the opener has handed over beside the location: it has done its work, and a reload shall not repeat it. */
  forgetExtra(): void
}

/** Gives the page in which a view stands. */
export function usePage(): PageHandle {
  const { key, signal } = useOwnPage()
  const covered = useContext(CoveredContext)
  return {
    signal,
    covered,
    pop: (result) => pageStack.close(key, result),
    setQuery: (query) => pageStack.change(key, { query }),
    forgetExtra: () => pageStack.change(key, { extra: null }),
  }
}

/** Runs the callback each time the page is shown again after another has covered it. */
export function usePageShown(shown: () => void): void {
  useRouteEvent('didPopNext', shown)
}

/** Runs the callback each time another page covers this one. */
export function usePageCovered(covered: () => void): void {
  useRouteEvent('didPushNext', covered)
}

function useRouteEvent(event: 'didPopNext' | 'didPushNext', callback: () => void): void {
  const { key } = useOwnPage()
  const latest = useLatest(callback)
  useEffect(
    () => appRouteObserver.subscribe({ key }, { [event]: () => latest.current() }),
    [key, event, latest],
  )
}

/**
 * Calls the function when the user presses the back key; true keeps the page open:
 *
 *     useBack(() => {
 *       closePanel()
 *       return panelWasOpen
 *     })
 */
export function useBack(handle: () => boolean): void {
  const { key } = useOwnPage()
  const latest = useLatest(handle)
  useEffect(() => pageStack.onBack(key, () => latest.current()), [key, latest])
}

function useLatest<T>(value: T) {
  const latest = useRef(value)
  useEffect(() => {
    latest.current = value
  })
  return latest
}

/**
 * Notes a frame with a web page, so that the back key goes back in the web page first. The view must get a new `key`
 * with each new frame.
 */
export function useFrame(): void {
  const page = useContext(PageContext)
  useEffect(() => frames.add(page?.key ?? null), [page?.key])
}
