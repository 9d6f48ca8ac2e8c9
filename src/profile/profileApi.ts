import { post } from '~/net/endpoint'
import { EditableProfile } from './edit/EditableProfile'
import { HomeTownConfig, ProfessionConfig } from './edit/profileOptions'
import { PersonalInfo } from './home/PersonalInfo'
import { LevelInfo } from './levels/LevelInfo'
import { UserDetailInfo } from './mine/UserDetailInfo'
import { TagConfig } from './tags/TagConfig'
import { VoiceSignPoints } from './voice/VoiceSignPoint'

export const WOULD_LOSE_REAL_MARK = 1303

export const profileApi = {
  requestMyInfo: post('user/acct/info/myInfo', UserDetailInfo),
  requestUserHomePage: post('user/acct/info/homePage', PersonalInfo).takes<{
    userId: string
  }>(),
  /** Blocks a person: from now on the two can't write to each other. The caller tells the user of a failure. */
  blockUser: post('social/friend/relation/black').takes<{
    friendId: number
  }>(),
  unblockUser: post('social/friend/relation/recover').takes<{
    friendId: number
  }>(),

  // The next requests are for the user's own profile as the editor shows it.
  requestEditBasic: post('user/acct/info/editBasic', EditableProfile),
  requestInitProfession: post('user/acct/data/initProfession', ProfessionConfig, { quiet: true }),
  requestInitHomeTown: post('user/acct/data/initHomeTown', HomeTownConfig),
  requestProfileUpdate: post('user/acct/data/update').takes<ProfileChange>(),
  requestSaveProfession: post('user/acct/data/saveProfession').takes<{
    professionId: number
    income?: string
  }>(),
  requestSaveSchool: post('user/acct/data/saveSchool').takes<{ education: string }>(),
  requestSaveHomeTown: post('user/acct/data/saveHomeTown').takes<{ cityId: number }>(),
  /** Adds a picture to the album, replaces the picture `logId`, or deletes it when `coverPic` is missing. */
  requestUpdateCover: post('user/acct/data/updateCover').takes<{ coverPic?: string; logId?: number }>(),
  /** Refused with `WOULD_LOSE_REAL_MARK` while `check` is "True" and the new portrait isn't the checked face. */
  requestUpdateHeadPic: post('user/acct/data/updateHeadPic').takes<{
    headPic: string
    check: 'True' | 'False'
  }>(),
  requestUpdateWx: post('user/acct/data/updateWx').takes<{ wxNum: string }>(),

  requestAllTags: post('user/acct/data/queryAllTag', TagConfig),
  requestTagList: post('user/acct/data/tagList', TagConfig),
  /** Saves the chosen tags. The two pages for tags name them in two ways. */
  requestUpdateTag: post('user/acct/data/updateTag').takes<
    { tags: readonly string[] } | { tagIds: string }
  >(),

  requestLevelInfo: post('user/acct/info/level', LevelInfo).takes<{
    levelType: 'User' | 'Charm'
  }>(),

  requestVoiceSignPoints: post('user/acct/data/getVoiceSignPoint', VoiceSignPoints, { quiet: true }),
  requestUpdateVoice: post('user/acct/data/updateVoice').takes<{
    voiceUrl: string
    length: number
  }>(),
}

/** The fields of the profile that change. */
export interface ProfileChange {
  /** The date as "2001-03-07". */
  readonly birthday?: string
  readonly liveStatus?: string
  readonly houseStatus?: string
  readonly carStatus?: string
  readonly nickname?: string
  readonly mySign?: string
}
