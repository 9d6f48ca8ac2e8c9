import { isJsonMap } from '~/core/json'
import { isLoggedInProvider } from '~/core/session'
import { sleep } from '~/core/signals'
import { isTrustedPage } from '~/core/trustedOrigins'
import { webStorage } from '~/platform/browser/webStorage'
import { platform } from '~/platform/current'
import { log } from '~/platform/log'
import { withoutForeignWords } from './location'
import { pageStack, push } from './navigation'
import { locationOf, splitLocation } from './Page'

const COLD_START_MS = 500
/**
 * Key in the tab's own store: it is set once the phone has said what has started the app, so that a reload doesn't ask
 * again.
 */
const ASKED = 'push_route_asked'
let listening = false

/** Opens the page of each notification that the user taps while the app is running. */
function startListening(): void {
  if (listening) return
  listening = true
  platform.channels.events('native_push_route_events', (event) =>
    navigateToPushRoute(event, '热启动推送路由'),
  )
}

/** Opens the page of the notification whose tap has started the app. */
async function readColdStartPushRoute(signal: AbortSignal): Promise<void> {
  const tab = webStorage('sessionStorage')
  if (tab?.getItem(ASKED)) return
  const event = await platform.channels.invoke('native_push_route', 'getInitialPushRoute')
  tab?.setItem(ASKED, 'true')
  await sleep(COLD_START_MS, signal)
  navigateToPushRoute(event, '冷启动推送路由')
}

function navigateToPushRoute(event: unknown, from: string): void {
  // Whoever registers may still have notifications of an earlier user on the phone.
  if (!isLoggedInProvider.state) return
  if (!isJsonMap(event) || typeof event.route !== 'string' || !event.route.startsWith('/')) return
  // The route of a notification may come from the sender of a message, so it must not put words on the page.
  const route = withoutForeignWords(event.route)
  const url = new URLSearchParams(splitLocation(route).query).get('url')
  if (url !== null && !isTrustedPage(url)) return
  log(`${from}: ${route}`)
  if (!pageStack.top || locationOf(pageStack.top) !== route) void push(route)
}

export async function start({ signal }: { signal: AbortSignal }): Promise<void> {
  startListening()
  await readColdStartPushRoute(signal)
}
