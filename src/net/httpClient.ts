import type { Json } from '~/core/json'
import { readStoredSessionId } from '~/core/KeyValueStore'
import { askServiceTime } from '~/core/serviceClock'
import { userScope } from '~/core/userScope'
import { platform } from '~/platform/current'
import { log } from '~/platform/log'
import type { DomainManager } from './DomainManager'
import { envelopeInterceptor } from './envelopeInterceptor'
import { failoverInterceptor } from './failoverInterceptor'
import { fetchText } from './fetchText'
import type { HttpClientConfig } from './HttpClientConfig'
import { type ApiRequest, chain, type Send } from './http'
import { maskSecrets } from './maskSecrets'

/** Sends a request and gives the "data" of its answer. */
export type ApiService = (request: ApiRequest) => Promise<Json>

/**
 * Makes the function that sends all requests. A request passes the interceptors in the order below, its answer in the
 * opposite one: the envelope is opened first. Whoever has asked tells the user of a failure.
 */
export function createHttpClient(config: HttpClientConfig, domains: DomainManager): ApiService {
  const send = chain([failoverInterceptor(domains), envelopeInterceptor(config)], transport(config.timeoutMs))
  return async ({ path, body = {}, quiet = false, signal }) => {
    const response = await send({
      path,
      body,
      quiet,
      signal,
      base: domains.apiBase,
      headers: {},
      startedAt: performance.now(),
      ofCurrentSession: watchSession(),
    })
    return response.data
  }
}

const transport =
  (timeoutMs: number): Send =>
  async ({ base, path, headers, body, signal }) => {
    if (log.isRead()) log(`🧾 完整请求头: ${path} ${maskSecrets(headers)}`)
    const setServiceTime = askServiceTime()
    const { text, sentAt, ...response } = await fetchText(base + path, {
      method: 'POST',
      headers,
      body: body as string | FormData,
      signal,
      timeoutMs,
      // What the app says at last reaches the service although the page is gone.
      keepalive: platform.lifecycle.state === 'detached',
    })
    if (sentAt !== null) setServiceTime(sentAt)
    return { ...response, data: text }
  }

/** Gives a function that tells whether the present login session still lasts; null when nobody is logged in. */
function watchSession(): (() => boolean) | null {
  const { signal } = userScope
  const id = readStoredSessionId()
  return id ? () => !signal.aborted && id === readStoredSessionId() : null
}
