import { userScope } from '~/core/userScope'
import { payAgainIfLost } from '~/net/askAgainIfLost'
import { post } from '~/net/endpoint'

const start = post('act/goldexpend/start', undefined, { untoasted: true })

/** Doubles the coins. */
export const startDoubling = (): Promise<unknown> => payAgainIfLost(start, userScope.signal)
