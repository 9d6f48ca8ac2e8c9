import { log, masked } from '~/platform/log'
import { endSession, refuse } from './businessCodes'
import type { CryptoUtils } from './CryptoUtils'
import type { HttpClientConfig } from './HttpClientConfig'
import type { HttpRequest, HttpResponse, Interceptor, Send } from './http'
import { maskSecrets } from './maskSecrets'
import { decodeResponseEnvelope, emptyAnswer, type ResponseEnvelope } from './ResponseEnvelope'
import type { PublicKey } from './rsa'
import { type CommonParameters, signText } from './signText'
import { TransportError } from './TransportError'
import { markAsTold } from './toldFailures'

/** Signs and encrypts the request, opens the answer, and throws refusals as errors. */
export const envelopeInterceptor =
  ({ serviceKey, commonParameters }: HttpClientConfig): Interceptor =>
  (next) =>
  async (request) => {
    const exchange = (key: PublicKey | null) => exchangeWith(key, request, commonParameters(), next)
    if (!serviceKey) return exchange(null)
    const key = await serviceKey.get()
    try {
      return await exchange(key)
    } catch (error) {
      // A service that has restarted with a new key can't have read the request, so the request may go out again.
      if (!isUnreadable(error) || !(await serviceKey.hasChanged(key))) throw error
      return exchange(await serviceKey.get())
    }
  }

const isUnreadable = (error: unknown) =>
  error instanceof TransportError && (error.kind === 'unknown' || error.status === 400)

async function exchangeWith(
  key: PublicKey | null,
  request: HttpRequest,
  parameters: CommonParameters,
  next: Send,
): Promise<HttpResponse> {
  const sealing = key && (await makeSealing(key))
  const response = await next(seal(request, parameters, sealing))
  if (response.status !== 200) {
    log(`HTTP 错误: ${response.status} - ${response.statusText}`)
    const failure = new TransportError('badResponse', { status: response.status })
    if (response.status === 401 && endSession(request, failure.message)) markAsTold(failure)
    throw failure
  }
  const envelope = open(String(response.data), sealing?.crypto ?? null)
  if (log.isRead()) {
    const ms = Math.round(performance.now() - request.startedAt)
    log(`📥 [POST ${request.base}${request.path}] 耗时：${ms}ms 响应: ${maskSecrets(envelope)}`)
  }
  // No refusal: nobody knows what the service has done, and whether it has taken coins.
  if (envelope === emptyAnswer) throw new TransportError('badResponse', { status: 200 })
  if (envelope.code !== 200) refuse(envelope, request)
  return { ...response, data: envelope.data }
}

interface Sealing {
  readonly crypto: CryptoUtils
  /** The request's key, sealed so that only the service can read it. */
  readonly sealedKey: string
}

/** The code stays loaded: while a page is being closed, a request that had to wait for code would never leave. */
let code: typeof import('./sealing') | null = null

export async function makeSealing(key: PublicKey): Promise<Sealing> {
  code ??= await import('./sealing')
  const { CryptoUtils, rsaEncrypt } = code
  const crypto = new CryptoUtils()
  return { crypto, sealedKey: rsaEncrypt(key, crypto.key) }
}

/** Makes the request as it goes over the line; without a `sealing` it stays readable. */
export function seal(
  request: HttpRequest,
  parameters: CommonParameters,
  sealing: Sealing | null,
): HttpRequest {
  const { body } = request
  const isForm = body instanceof FormData
  const signed = signText(parameters)
  if (log.isRead()) {
    const { s: session } = parameters
    const told = typeof session === 'string' ? { ...parameters, s: masked(session) } : parameters
    log(`📋 明文 x-inf: ${signText(told)}`)
    if (!isForm) log(`📤 明文请求体: ${maskSecrets(body)}`)
  }
  const headers: Record<string, string> = { ...request.headers, 'x-inf': signed }
  // For a form the browser sets the type itself, together with the boundary of its parts.
  if (!isForm) headers['Content-Type'] = 'application/json'
  let text = isForm ? '' : JSON.stringify(body)
  if (sealing) {
    const { crypto, sealedKey } = sealing
    headers['x-tid'] = `A${crypto.requestId}`
    headers['x-arg'] = sealedKey
    headers['x-inf'] = crypto.encryptText(signed)
    text = isForm ? '' : JSON.stringify({ data: crypto.encryptText(text) })
  }
  return { ...request, headers, body: isForm ? body : text }
}

function open(body: string, crypto: CryptoUtils | null): ResponseEnvelope {
  try {
    return decodeResponseEnvelope(body, crypto)
  } catch (cause) {
    log.error(`🔐 响应解密失败，原始密文: ${body}`)
    throw new TransportError('unknown', { cause })
  }
}
