import type { Login } from '~/account/session/loginWork'
import { moments } from '~/core/moments'
import { weChatService } from '~/core/sdk/WeChatService'
import { findNewsService } from '~/net/services/FindNewsService'
import { heartbeatService } from '~/net/services/HeartbeatService'

/**
 * Tells the service that the user is there, and learns what has changed since the last start. Also connects the app
 * with WeChat.
 */
export function start({ restored, signal }: Login): void {
  void heartbeatService.start(!restored)
  void findNewsService.refreshOnce()
  void weChatService.ensureRegistered()
  const makeUp = () => {
    void heartbeatService.start()
    if (!findNewsService.hasAnswer) void findNewsService.refreshOnce()
  }
  moments.networkBack.add(makeUp, { signal })
}
