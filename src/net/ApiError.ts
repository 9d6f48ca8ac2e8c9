import { type JsonMap, parseJsonMap } from '~/core/json'

/** The error of a request that the service refuses. `message` is for the user: the reason, or that it has failed. */
export class ApiError extends Error {
  /** Why, in the service's own words; empty if it gives none. */
  readonly reason: string

  constructor(
    readonly code: number,
    /** What the service has sent with the code. For the app alone it may be a number of coins, or JSON. */
    readonly sent: string,
    /** What the service adds to some refusals, such as a link to appeal. */
    readonly data: JsonMap | null = null,
    otherwise = '请求失败',
  ) {
    const reason = Number.isNaN(Number(sent)) && !parseJsonMap(sent) ? sent : ''
    super(reason || otherwise)
    this.name = 'ApiError'
    this.reason = reason
  }
}
