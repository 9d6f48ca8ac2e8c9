import { post } from '~/net/endpoint'
import { PersonalInfo } from './home/PersonalInfo'
import { UserDetailInfo } from './mine/UserDetailInfo'

export const profileApi = {
  requestMyInfo: post('user/acct/info/myInfo', UserDetailInfo),
  requestUserHomePage: post('user/acct/info/homePage', PersonalInfo, { untoasted: true }).takes<{
    userId: string
  }>(),
  /** Neither of the two can write to the other any more. Whoever calls tells the user of a failure. */
  blockUser: post('social/friend/relation/black', undefined, { untoasted: true }).takes<{
    friendId: number
  }>(),
  unblockUser: post('social/friend/relation/recover', undefined, { untoasted: true }).takes<{
    friendId: number
  }>(),
}
