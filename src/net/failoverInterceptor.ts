import { log } from '~/platform/log'
import type { DomainManager } from './DomainManager'
import { toastInstead } from './errorToast'
import type { Interceptor } from './http'
import { TransportError } from './TransportError'

/** Looks for another line when a request doesn't reach the service. The request itself still fails. */
export const failoverInterceptor =
  (domains: DomainManager): Interceptor =>
  (next) =>
  async (request) => {
    try {
      return await next(request)
    } catch (error) {
      if (isLineFailure(error)) {
        if (domains.mayCheck) {
          log(`检测到网络层异常 (${error.kind}), 触发域名检查`)
          void domains.checkDomains()
        } else domains.checkAfterRest()
        // Requests that fail during the search show this text too: their own texts would blame the user's network.
        if (domains.isChecking && !request.quiet && !request.untoasted) {
          toastInstead(error, '网络恢复中，正在切换线路...')
        }
      }
      throw error
    }
  }

const isLineFailure = (error: unknown): error is TransportError =>
  error instanceof TransportError && (error.kind === 'connectionTimeout' || error.kind === 'connectionError')
