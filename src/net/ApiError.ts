import type { JsonMap } from '~/core/json'

/** The message of an answer without a body. It is for the log: the user reads `text`. */
export const NO_DATA = 'no useful data'

/** The error of a request that the service refuses. */
export class ApiError extends Error {
  constructor(
    readonly code: number,
    message: string,
    /** What the service adds to some refusals, such as a link to appeal. */
    readonly data: JsonMap | null = null,
  ) {
    super(message)
    this.name = 'ApiError'
  }

  /** The message in words for the user. */
  get text(): string {
    return this.message === NO_DATA ? '请求失败' : this.message
  }
}
