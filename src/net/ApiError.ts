import { type JsonMap, parseJsonMap } from '~/core/json'

/** The error of a request that the service refuses. Its `message` is what the service has sent with the code. */
export class ApiError extends Error {
  /** Why, in the service's own words; empty if it gives none. */
  readonly reason: string
  /** What the user reads: the reason, or that the request has failed. */
  readonly words: string

  constructor(
    readonly code: number,
    message: string,
    /** What the service adds to some refusals, such as a link to appeal. */
    readonly data: JsonMap | null = null,
    otherwise = '请求失败',
  ) {
    super(message || otherwise)
    this.name = 'ApiError'
    // Some codes come with a number of coins, or with JSON, which is for the app.
    this.reason = Number.isNaN(Number(message)) && !parseJsonMap(message) ? message : ''
    this.words = this.reason || otherwise
  }
}
