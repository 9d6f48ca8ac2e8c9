import type { Json, JsonMap } from '~/core/json'

/** A request to the service's API. */
export interface ApiRequest {
  /** Below the API's address: "user/app/findNews". */
  readonly path: string
  /** A form carries files and goes out as it is. */
  readonly body?: JsonMap | FormData
  /** Refusals of which the user is not told, besides those that are silent for every request. */
  readonly silentCodes?: readonly number[]
  /** Nobody waits for it: the user is told of no failure at all. */
  readonly quiet?: boolean
  /** The page that sends it tells of a failure in its own words: no toast for it here. */
  readonly untoasted?: boolean
  /** Ends the request without a word to the user. */
  readonly signal?: AbortSignal
}

/** A request under way. Each interceptor hands its own copy on. */
export interface HttpRequest {
  readonly path: string
  /** The API's address, ending in "/". */
  readonly base: string
  readonly headers: Readonly<Record<string, string>>
  readonly body: JsonMap | FormData | string
  readonly silentCodes: readonly number[]
  readonly quiet: boolean
  readonly untoasted: boolean
  readonly signal: AbortSignal | undefined
  readonly startedAt: number
  /** Whether the login session under which it was sent is still the current one. */
  readonly ofCurrentSession: () => boolean
}

export interface HttpResponse {
  readonly status: number
  readonly statusText: string
  /** The body's text, and once the envelope has been opened its "data". */
  readonly data: Json
}

export type Send = (request: HttpRequest) => Promise<HttpResponse>
/** Wraps what comes after it: it sees the request before the others and the answer after them. */
export type Interceptor = (next: Send) => Send

export function chain(interceptors: readonly Interceptor[], last: Send): Send {
  return interceptors.reduceRight((next, interceptor) => interceptor(next), last)
}
