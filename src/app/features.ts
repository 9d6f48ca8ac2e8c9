import { sessionServices } from '~/account/session/sessionServices'
import { imReadyServices } from '~/core/imReadyServices'
import { findNewsService } from '~/net/services/FindNewsService'
import { heartbeatService } from '~/net/services/HeartbeatService'

const messaging = () => import('~/im/imSession')
const events = () => import('~/im/notices/GlobalEventHandler')

/**
 * What features do by themselves while somebody is logged in. Their code is loaded with the first login, so
 * that the login page stays light. The order is that of the starts.
 */
export function registerFeatures(): void {
  sessionServices.register({
    name: 'home',
    start: async ({ signal }) => (await import('~/home/startHome')).startHome(signal),
  })
  let messagingLoaded = false
  sessionServices.register({
    name: 'messaging',
    async start(session) {
      messagingLoaded = true
      await (await messaging()).startMessaging(session)
    },
    stop: async () => messagingLoaded && (await messaging()).stopMessaging(),
  })
  sessionServices.register({
    name: 'heartbeat',
    start: ({ restored }) => void heartbeatService.start(!restored),
  })
  sessionServices.register({ name: 'configuration', start: () => void findNewsService.refreshOnce() })
  sessionServices.register({
    name: 'push routes',
    start: async ({ signal }) => (await import('~/navigation/pushRoutes')).followPushRoutes(signal),
  })

  imReadyServices.register({
    name: 'messaging',
    reconnect: async () => (await messaging()).reconnectMessaging(),
    connected: async () => (await messaging()).catchUp(),
  })
  imReadyServices.register({
    name: 'greetings',
    connected: async () => (await import('~/home/strikeUp/sendStrikeUpGreeting')).sendKeptGreetings(),
  })
  imReadyServices.register({
    name: 'events',
    start: async () => (await events()).GlobalEventHandler.start(),
    stop: async () => (await events()).GlobalEventHandler.stop(),
  })
}
