import { currentSessionProvider } from '~/core/session'
import { connectShell } from '~/core/shell'
import { platform } from '~/platform/current'
import { isComposing } from '~/ui/helpers/isComposing'
import { closeTopLayer, layers } from '~/ui/layers'
import { BrowserHistory } from './BrowserHistory'
import { frames } from './frames'
import { PageStack } from './PageStack'
import { codeAt, findPage } from './pages'
import { RouteObserver } from './RouteObserver'
import { routeRedirect, watchRouteRedirect } from './routeRedirect'

export const appRouteObserver = new RouteObserver()

/** Whether this is the path of a call's page. */
export const isCallPage = (path = ''): boolean => path === '/phone-call' || path === '/ai-audio-call'

export const pageStack = new PageStack({
  redirect: routeRedirect,
  closeLayer: () => platform.closeOverlay() || closeTopLayer(),
  // A call's page would start the call again.
  mayReturn: (path) => !isCallPage(path),
  isOnce: (path) => findPage(path)?.page.once ?? false,
  observer: appRouteObserver,
})

/**
 * Opens a page on top of the others. Resolves with the value with which the page was closed; undefined when the user
 * went back:
 *
 *     const chosen = await push<Tag[]>('/tag-manager')
 *     if (chosen) …
 *
 * A page closes itself by `usePage().pop`.
 */
export const push = <R = unknown>(location: string, extra: unknown = null): Promise<R | undefined> =>
  pageStack.push<R>(location, extra)

/** Closes all pages and opens another in their place. */
export const go = (location: string, extra: unknown = null): void => pageStack.go(location, extra)

/**
 * Shows the first page, and connects the stack with the guard, the dialogs and the browser's history. Returns a
 * function that ends this.
 */
export function startNavigation(): () => void {
  const stops = [
    pageStack.subscribe(({ pages }, before) => {
      const top = pages.at(-1)
      layers.setPage(top?.key ?? null, top?.signal)
      if (top) void codeAt(top.path)?.load()
      const open = new Set(pages.map((page) => page.key))
      let below: string | undefined
      for (const { key } of before.pages) {
        if (open.has(key)) below = key
        else layers.closePage(key, below)
      }
    }),
    watchRouteRedirect(() => pageStack.recheck()),
    // All that a user has opened closes with their login, also web pages, which the guard leaves open to all.
    currentSessionProvider.subscribe((session) => session || go('/login')),
  ]
  const history = new BrowserHistory(pageStack, window, { leave: () => platform.leave(), frames })
  connectShell({ goBack: () => history.back() })
  pageStack.start(history.saved())
  stops.push(
    history.follow(),
    layers.subscribe(() => history.sync()),
  )
  const onKey = (event: KeyboardEvent) => {
    if (event.key !== 'Escape' || event.defaultPrevented || isComposing(event)) return
    event.preventDefault()
    history.back()
  }
  window.addEventListener('keydown', onKey)
  return () => {
    window.removeEventListener('keydown', onKey)
    for (const stop of stops) stop()
  }
}
