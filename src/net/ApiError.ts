import type { JsonMap } from '~/core/json'

/** The error of a request that the service refuses. */
export class ApiError extends Error {
  constructor(
    readonly code: number,
    /** Why, in the service's own words; empty if it gives none. */
    readonly reason: string,
    /** What the service adds to some refusals, such as a link to appeal. */
    readonly data: JsonMap | null = null,
    otherwise = '请求失败',
  ) {
    super(reason || otherwise)
    this.name = 'ApiError'
  }
}
