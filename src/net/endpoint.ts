import type { Json, JsonMap } from '~/core/json'
import type { Kind } from '~/core/record'
import type { ApiRequest } from './http'
import { sendApiRequest } from './sendApiRequest'
import { TransportError } from './TransportError'

export interface CallOptions {
  /** Ends the request. The user isn't told. */
  readonly signal?: AbortSignal
}

/** Sends a request and gives the service's answer. */
export type Endpoint<T, Body extends object> = (body: Body, options?: CallOptions) => Promise<T>

export interface OpenEndpoint<T> {
  (body?: object, options?: CallOptions): Promise<T>
  /** Gives the same endpoint, with a type for the fields of its body. */
  takes<Body extends object>(): Endpoint<T, Body>
}

/**
 * Makes an endpoint of the service:
 *
 *     export const loginApi = {
 *       login: post('user/acct/login/mobile', Session).takes<{ mobile: string; code: string }>(),
 *       logout: post('user/acct/login/logout'),
 *     }
 *     const session = await loginApi.login({ mobile, code }, { signal })
 *
 * Without data in the answer, an endpoint with a record rejects, unless it has `maybe(Session)`; other kinds give their
 * default. An endpoint without a kind gives any JSON. A `FormData` as the body uploads files.
 */
export function post<T = Json>(
  path: string,
  answer?: Kind<T>,
  options: Pick<ApiRequest, 'quiet'> = {},
): OpenEndpoint<T> {
  const call = async (body: object = {}, { signal }: CallOptions = {}): Promise<T> => {
    const data = await sendApiRequest({ ...options, path, body: body as JsonMap | FormData, signal })
    return answer ? readAnswer(answer, data) : (data as T)
  }
  return Object.assign(call, { takes: () => call })
}

function readAnswer<T>(answer: Kind<T>, data: Json): T {
  const mustBeThere = 'recordName' in answer && answer.missing !== null
  if (data === null && !mustBeThere) return answer.missing
  try {
    return answer.read(data)
  } catch (cause) {
    throw new TransportError('unknown', { cause })
  }
}
