import type { Json } from '~/core/json'
import { object, record, text } from '~/core/record'
import { post } from '~/net/endpoint'

export type SexType = 'MALE' | 'FEMALE'

export interface InitInfo {
  readonly sexType: SexType
  readonly nickname: string
  /** The key of an uploaded picture. */
  readonly headPic?: string
  readonly inviteCode?: string
  /** The date as "2001-03-07". */
  readonly birthday?: string
}

const RandomNickname = record('RandomNickname', { nickname: text() })

const StoredProfile = record('StoredProfile', {
  userBasic: object.strict(
    record('StoredBasic', { nickname: text.strict(), headPic: text.strict(), sex: text.strict() }),
  ),
})

export const registrationApi = {
  submitInitInfo: post<Json>('user/acct/data/initInfo').takes<InitInfo>(),
  fetchStoredProfile: post('user/acct/info/myInfo', StoredProfile, { quiet: true }),
  fetchRandomNickname: post('user/acct/data/getRandomNickName', RandomNickname, { quiet: true }).takes<{
    sexType: SexType
  }>(),
}
