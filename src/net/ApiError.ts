import type { JsonMap } from '~/core/json'

/** The service refused a request. `message` is for the user. */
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
}
