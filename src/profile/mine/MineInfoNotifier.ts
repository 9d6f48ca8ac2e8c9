import { AsyncNotifier } from '~/core/AsyncNotifier'
import { lastSeen } from '~/core/lastSeen'
import { perUser } from '~/core/userScope'
import { tellFailure } from '~/ui/feedback/errors'
import { profileApi } from '../profileApi'
import { normalizeMineSignIn, UserDetailInfo } from './UserDetailInfo'

const lastMine = lastSeen('last_mine', UserDetailInfo)

/** What the mine page shows. The last answer is kept, for the next start to show at once. */
export class MineInfoNotifier extends AsyncNotifier<UserDetailInfo> {
  constructor(session: AbortSignal) {
    const load = async (signal: AbortSignal) => {
      const answer = await profileApi.requestMyInfo({}, { signal }).catch((error) => {
        // What the page goes on showing may be old.
        tellFailure(error)
        throw error
      })
      const info = normalizeMineSignIn(answer)
      signal.throwIfAborted()
      lastMine.keep(info)
      return info
    }
    super(load, session, lastMine.read())
  }
}

export const mineInfoProvider = perUser((signal) => new MineInfoNotifier(signal))
