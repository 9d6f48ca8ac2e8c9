import { currentMainTabProvider, teenagerModeState } from '~/core/appState'
import { KeyValueStore } from '~/core/KeyValueStore'
import { nearbyListProvider } from '~/home/lists/homeLists'
import { pageStack } from '~/navigation/navigation'
import { readBrowserSettings } from '~/platform/browser/browserSettings'
import { platform } from '~/platform/current'
import { layers } from '~/ui/layers'
import type { LaunchPicture } from './LaunchPicture'

const KEY = 'launch_picture'
/** The time after which new people have their pictures. */
const SETTLED_MS = 1000

/**
 * Keeps the look of the main page for the next start, whenever its people have changed and when the user leaves the
 * app.
 */
export function followMainPage(): () => void {
  let timer = setTimeout(keepLaunchPicture, SETTLED_MS)
  const stops = [
    () => clearTimeout(timer),
    nearbyListProvider().subscribe(() => {
      clearTimeout(timer)
      timer = setTimeout(keepLaunchPicture, SETTLED_MS)
    }),
    platform.lifecycle.subscribe((state) => state === 'inactive' && keepLaunchPicture()),
    // A locked app shows a child nobody, not even at its start.
    teenagerModeState().subscribe(({ enabled }) => enabled && void KeyValueStore.current.remove(KEY)),
  ]
  return () => {
    for (const stop of stops) stop()
  }
}

function keepLaunchPicture(): void {
  // The development server's page has no such element.
  const code = document.querySelector<HTMLLinkElement>('#app-code')?.href
  const page = document.querySelector('#root > *')
  if (!code || !page || !looksAsAtStart(page)) return
  const settings = JSON.stringify(readBrowserSettings())
  const picture: LaunchPicture = { code, settings, html: htmlOf(page) }
  void KeyValueStore.current.write(KEY, { ...picture })
}

/** Whether the page looks as after a start: with the first people of the first list, and nothing over them. */
function looksAsAtStart(page: Element): boolean {
  if (pageStack.pages.length > 1 || currentMainTabProvider().state !== 'home') return false
  if (layers.shown().length > 0 || teenagerModeState().state.enabled) return false
  const scroller = page.querySelector('article')?.closest('[data-scroller]')
  return scroller?.scrollTop === 0 && page.querySelector('[role="tab"]')?.ariaSelected === 'true'
}

function htmlOf(page: Element): string {
  // In a document that is not shown the pictures are not loaded again.
  const copy = document.implementation.createHTMLDocument().importNode(page, true)
  // Animations have a still picture behind them. A toast or notice would never go away, or be out of date.
  const left = 'canvas, video, iframe, [inert], [role="status"], [data-passing]'
  for (const element of copy.querySelectorAll(left)) element.remove()
  for (const element of copy.querySelectorAll('*')) {
    for (const name of ['style', 'src']) {
      const value = element.getAttribute(name)
      if (value) element.setAttribute(`data-${name}`, value)
    }
    for (const name of ['style', 'src', 'loading', 'data-page', 'data-tab']) element.removeAttribute(name)
  }
  return copy.outerHTML
}
