import { userScope } from '~/core/userScope'
import { payAgainIfLost } from '~/net/askAgainIfLost'
import { post } from '~/net/endpoint'

const start = post('act/goldexpend/start')

/** Doubles the coins. */
export const startDoubling = (): Promise<unknown> => payAgainIfLost(start, userScope.signal)
