import { isJsonMap } from '~/core/json'
import { sleep } from '~/core/signals'
import { isTrustedPage } from '~/core/trustedOrigins'
import { webStorage } from '~/platform/browser/webStorage'
import { platform } from '~/platform/current'
import { log } from '~/platform/log'
import { withoutForeignWords } from './location'
import { push } from './navigation'
import { splitLocation } from './Page'

const COLD_START_MS = 500
/** Stands in the tab's own store once the phone has said what has started the app: a reload is no start. */
const ASKED = 'push_route_asked'
let listening = false

/** Opens the pages that a tapped system notification names: the app is running. */
function startListening(): void {
  if (listening) return
  listening = true
  platform.channels.events('native_push_route_events', (event) =>
    navigateToPushRoute(event, '热启动推送路由'),
  )
}

/** The same for the notification that started the app. */
async function readColdStartPushRoute(signal: AbortSignal): Promise<void> {
  const tab = webStorage('sessionStorage')
  if (tab?.getItem(ASKED)) return
  const event = await platform.channels.invoke('native_push_route', 'getInitialPushRoute')
  tab?.setItem(ASKED, 'true')
  await sleep(COLD_START_MS, signal)
  navigateToPushRoute(event, '冷启动推送路由')
}

function navigateToPushRoute(event: unknown, from: string): void {
  if (!isJsonMap(event) || typeof event.route !== 'string' || !event.route.startsWith('/')) return
  // The sender of a message writes where its notification leads, so it brings no content along for the page.
  const route = withoutForeignWords(event.route)
  const url = new URLSearchParams(splitLocation(route).query).get('url')
  if (url !== null && !isTrustedPage(url)) return
  log(`${from}: ${route}`)
  void push(route)
}

export async function start({ signal }: { signal: AbortSignal }): Promise<void> {
  startListening()
  await readColdStartPushRoute(signal)
}
