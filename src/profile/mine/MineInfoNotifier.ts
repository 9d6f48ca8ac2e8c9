import { AsyncNotifier } from '~/core/AsyncNotifier'
import { perUser } from '~/core/userScope'
import { profileApi } from '../profileApi'
import { normalizeMineSignIn, type UserDetailInfo } from './UserDetailInfo'

/** What the mine page shows; the purchase of a membership and the profile editor load it anew. */
export class MineInfoNotifier extends AsyncNotifier<UserDetailInfo> {
  constructor(session: AbortSignal) {
    super(async (signal) => normalizeMineSignIn(await profileApi.requestMyInfo({}, { signal })), session)
  }
}

export const mineInfoProvider = perUser((signal) => new MineInfoNotifier(signal))
