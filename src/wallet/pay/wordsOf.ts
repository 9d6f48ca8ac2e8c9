import { ChannelError } from '~/platform/Platform'

/** What a payment app says about a failure, when it says so to the user and not to a developer. */
export const wordsOf = (error: unknown): string =>
  error instanceof ChannelError && /\p{Script=Han}/u.test(error.message) ? error.message : ''
