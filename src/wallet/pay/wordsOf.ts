import { ChannelError } from '~/platform/Platform'

/** Gives a payment app's message about a failure if it is in Chinese, for users; empty if it is for developers. */
export const wordsOf = (error: unknown): string =>
  error instanceof ChannelError && /\p{Script=Han}/u.test(error.message) ? error.message : ''
