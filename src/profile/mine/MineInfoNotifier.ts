import { AsyncNotifier } from '~/core/AsyncNotifier'
import { lastSeen } from '~/core/lastSeen'
import { perUser } from '~/core/userScope'
import { profileApi } from '../profileApi'
import { normalizeMineSignIn, UserDetailInfo } from './UserDetailInfo'

const lastMine = lastSeen('last_mine', UserDetailInfo)

/** What the mine page shows. The last answer is kept, for the next start to show at once. */
export class MineInfoNotifier extends AsyncNotifier<UserDetailInfo> {
  constructor(session: AbortSignal) {
    const load = async (signal: AbortSignal) => {
      const info = normalizeMineSignIn(await profileApi.requestMyInfo({}, { signal }))
      signal.throwIfAborted()
      lastMine.keep(info)
      return info
    }
    super(load, session, lastMine.read())
  }
}

export const mineInfoProvider = perUser((signal) => new MineInfoNotifier(signal))
