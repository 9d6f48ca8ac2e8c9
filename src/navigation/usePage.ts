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
  /** Ends when the page is closed: hand it to whatever the page waits for. */
  readonly signal: AbortSignal
  /** Another page lies over this one. */
  readonly covered: boolean
  /** Closes this page, whichever is on top, with a result for the one who opened it. */
  pop(result?: unknown): void
}

/** The page in which a view stands. */
export function usePage(): PageHandle {
  const { key, signal } = useOwnPage()
  const covered = useContext(CoveredContext)
  return { signal, covered, pop: (result) => pageStack.close(key, result) }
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
 * Asks the callback when the user presses the back key; true keeps the page open:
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
 * For a view that shows a web page in a frame, which may lead to other pages by itself: the back key then
 * goes back through them first. The view needs a new life (`key`) for each new frame.
 */
export function useFrame(): void {
  const page = useContext(PageContext)
  useEffect(() => frames.add(page?.key ?? null), [page?.key])
}
