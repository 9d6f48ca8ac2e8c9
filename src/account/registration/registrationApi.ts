import type { Json } from '~/core/json'
import { record, text } from '~/core/record'
import { post } from '~/net/endpoint'

export type SexType = 'MALE' | 'FEMALE'

export interface InitInfo {
  readonly sexType: SexType
  readonly nickname: string
  /** The key of an uploaded picture. */
  readonly headPic?: string
  readonly inviteCode?: string
  /** "2001-03-07" */
  readonly birthday?: string
}

const RandomNickname = record('RandomNickname', { nickname: text() })

/** The page tells the user of failures in its own words. */
const quiet = { quiet: true }

export const registrationApi = {
  submitInitInfo: post<Json>('user/acct/data/initInfo', undefined, quiet).takes<InitInfo>(),
  fetchRandomNickname: post('user/acct/data/getRandomNickName', RandomNickname, quiet).takes<{
    sexType: SexType
  }>(),
}
