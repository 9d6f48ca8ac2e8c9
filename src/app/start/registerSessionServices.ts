import { sessionServices } from '~/account/session/sessionServices'
import { findNewsService } from '~/net/services/FindNewsService'
import { heartbeatService } from '~/net/services/HeartbeatService'

/**
 * What runs while somebody is logged in, in the order of its start. A service that takes long is not waited
 * for, so that the next one can start.
 */
export function registerSessionServices(): void {
  sessionServices.register({
    name: 'heartbeat',
    start: ({ restored }) => void heartbeatService.start(!restored),
    stop: () => heartbeatService.stop(),
  })
  sessionServices.register({
    name: 'findNews',
    start: () => void findNewsService.refreshOnce(),
  })
}
