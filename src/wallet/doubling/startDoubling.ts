import { moments } from '~/core/moments'
import { userScope } from '~/core/userScope'
import { payAgainIfLost } from '~/net/askAgainIfLost'
import { post } from '~/net/endpoint'

const start = post('act/goldexpend/start')

/** Doubles the coins. */
export async function startDoubling(): Promise<void> {
  await payAgainIfLost(start, userScope.signal)
  void moments.coinsBought.run()
}
