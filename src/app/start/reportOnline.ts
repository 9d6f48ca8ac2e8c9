import type { Login } from '~/account/session/loginWork'
import { findNewsService } from '~/net/services/FindNewsService'
import { heartbeatService } from '~/net/services/HeartbeatService'

/** The service learns that the user is there, and tells what has changed since the last start. */
export function start({ restored }: Login): void {
  void heartbeatService.start(!restored)
  void findNewsService.refreshOnce()
}
