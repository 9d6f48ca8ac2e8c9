import { log } from '~/platform/log'
import { ApiError } from './ApiError'
import type { DomainManager } from './DomainManager'
import type { Interceptor } from './http'
import { TransportError } from './TransportError'

/** Looks for another line when a request doesn't reach the service. The request itself still fails. */
export function failoverInterceptor(domains: DomainManager): Interceptor {
  let answeredAt = Number.NEGATIVE_INFINITY
  return (next) => async (request) => {
    try {
      const answer = await next(request)
      answeredAt = performance.now()
      return answer
    } catch (error) {
      if (isAnswer(error)) answeredAt = performance.now()
      if (isLineFailure(error)) {
        // If others were answered meanwhile, only the endpoint hangs, and would do so again.
        const hangs = error.kind === 'connectionTimeout' && answeredAt > request.startedAt
        if (!hangs || request.base !== domains.apiBase) domains.hasLostRequests = true
        if (domains.mayCheck) {
          log(`检测到网络层异常 (${error.kind}), 触发域名检查`)
          void domains.checkDomains()
        } else domains.checkAfterRest()
        // Also for requests that fail during the search: their own texts would blame the user's network.
        if (domains.isChecking && !hangs) error.message = '网络恢复中，正在切换线路...'
      }
      throw error
    }
  }
}

const isAnswer = (error: unknown): boolean =>
  error instanceof ApiError || (error instanceof TransportError && error.kind === 'badResponse')

const isLineFailure = (error: unknown): error is TransportError =>
  error instanceof TransportError && (error.kind === 'connectionTimeout' || error.kind === 'connectionError')
