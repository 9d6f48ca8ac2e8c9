import { sessionServices } from '~/account/session/sessionServices'
import { moments } from '~/core/moments'
import { heartbeatService } from '~/net/services/HeartbeatService'

const messaging = () => import('~/im/imSession')

/**
 * What features do by themselves while somebody is logged in. Their code is loaded with the first login, so
 * that the login page stays light. The order is that of the starts.
 */
export function registerFeatures(): void {
  sessionServices.register({
    name: 'home',
    load: async () => (await import('~/home/startHome')).startHome,
  })
  // Before the connection, which at once delivers what has waited for the user.
  sessionServices.register({
    name: 'events',
    async load() {
      const { GlobalEventHandler } = await import('~/im/notices/GlobalEventHandler')
      return ({ signal }) => GlobalEventHandler.start(signal)
    },
  })
  sessionServices.register({
    name: 'messaging',
    load: async () => (await messaging()).startMessaging,
  })
  sessionServices.register({
    name: 'heartbeat',
    async load() {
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

  moments.messagingConnected.add(async () => (await messaging()).catchUp())
  moments.messagingConnected.add(async () =>
    (await import('~/home/strikeUp/sendStrikeUpGreeting')).sendKeptGreetings(),
  )
}
