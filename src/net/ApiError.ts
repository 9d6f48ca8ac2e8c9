import type { JsonMap } from '~/core/json'

/** The message of an answer without a body. It is for the log: the user reads `text`. */
export const NO_DATA = 'no useful data'

/** The error of a request that the service refuses. */
export class ApiError extends Error {
  /** Why, in the service's own words; empty if it gives none. */
  readonly reason: string

  constructor(
    readonly code: number,
    reason: string,
    /** What the service adds to some refusals, such as a link to appeal. */
    readonly data: JsonMap | null = null,
    otherwise = '请求失败',
  ) {
    super(reason || otherwise)
    this.name = 'ApiError'
    this.reason = reason === NO_DATA ? '' : reason
  }

  /** The message in words for the user. */
  get text(): string {
    return this.message === NO_DATA ? '请求失败' : this.message
  }
}
