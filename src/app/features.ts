import { sessionServices } from '~/account/session/sessionServices'
import { imReadyServices } from '~/core/imReadyServices'

const messaging = () => import('~/im/imSession')
const events = () => import('~/im/notices/GlobalEventHandler')

/**
 * What features do by themselves while somebody is logged in. Their code is loaded with the first login, so
 * that the login page stays light. The order is that of the starts.
 */
export function registerFeatures(): void {
  sessionServices.register({
    name: 'home',
    load: async () => (await import('~/home/startHome')).startHome,
  })
  sessionServices.register({
    name: 'messaging',
    load: async () => (await messaging()).startMessaging,
  })
  sessionServices.register({
    name: 'heartbeat',
    async load() {
      const { heartbeatService } = await import('~/net/services/HeartbeatService')
      return ({ restored }) => void heartbeatService.start(!restored)
    },
  })
  sessionServices.register({
    name: 'configuration',
    async load() {
      const { findNewsService } = await import('~/net/services/FindNewsService')
      return () => void findNewsService.refreshOnce()
    },
  })
  sessionServices.register({
    name: 'push routes',
    load: async () => (await import('~/navigation/pushRoutes')).followPushRoutes,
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
