import type { JsonMap } from '~/core/json'

/** The words of an answer without a body. They are for the log. */
export const NO_DATA = 'no useful data'

/** The service refused a request. */
export class ApiError extends Error {
  constructor(
    readonly code: number,
    message: string,
    /** What the service adds to some refusals, such as an appeal link. */
    readonly data: JsonMap | null = null,
  ) {
    super(message)
    this.name = 'ApiError'
  }

  /** What the user reads. */
  get text(): string {
    return this.message === NO_DATA ? '请求失败' : this.message
  }
}
