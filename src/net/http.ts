import type { Json, JsonMap } from '~/core/json'

/** A request to the service's API. */
export interface ApiRequest {
  /** The path below the API's address: "user/app/findNews". */
  readonly path: string
  /** The fields of the request. A `FormData` carries files, and goes out as it is. */
  readonly body?: JsonMap | FormData
  /** Shows none of the service's toasts and dialogs: nobody waits for the request, or its sender tells of a failure. */
  readonly quiet?: boolean
  /** Ends the request. The user isn't told. */
  readonly signal?: AbortSignal
}

/** A request under way. Each interceptor passes on a copy of its own. */
export interface HttpRequest {
  readonly path: string
  /** The API's address, with a "/" at its end. */
  readonly base: string
  readonly headers: Readonly<Record<string, string>>
  readonly body: JsonMap | FormData | string
  readonly quiet: boolean
  readonly signal: AbortSignal | undefined
  readonly startedAt: number
  /** Whether the login session under which the request was sent is still the current one; null without a login. */
  readonly ofCurrentSession: (() => boolean) | null
}

export interface HttpResponse {
  readonly status: number
  readonly statusText: string
  /** The text of the body; once the envelope has been opened, its "data". */
  readonly data: Json
}

export type Send = (request: HttpRequest) => Promise<HttpResponse>
/** A step around the sending of requests: sees a request before the steps after it do, and the answer after them. */
export type Interceptor = (next: Send) => Send

export function chain(interceptors: readonly Interceptor[], last: Send): Send {
  return interceptors.reduceRight((next, interceptor) => interceptor(next), last)
}
