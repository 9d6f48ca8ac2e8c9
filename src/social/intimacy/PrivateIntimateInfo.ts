import { int, list, object, type RecordOf, record, text } from '~/core/record'
import { IntimateBean } from '~/im/models/IntimateBean'
import { post } from '~/net/endpoint'

export const CpInfo = record('CpInfo', {
  intimateLevel: int.strict(),
  /** The intimacy level from which the two have a space of their own. */
  openLevel: int.strict(),
  tips: text.strict(),
})
export type CpInfo = RecordOf<typeof CpInfo>

export const IntimatePrivilegeTouch = record('IntimatePrivilegeTouch', {
  icon: text.strict(),
  touchType: text.strict(),
  touchValue: text.strict(),
})
export type IntimatePrivilegeTouch = RecordOf<typeof IntimatePrivilegeTouch>

export const SingleIntimatePrivilege = record('SingleIntimatePrivilege', {
  action: text.strict(),
  icon: text.strict(),
  intimateLevel: int.strict(),
  status: text.strict(),
  privilege: text.strict(),
  suffix: text.strict(),
  attach: text.strict(),
  touch: object.filled(IntimatePrivilegeTouch),
  type: text.strict(),
})
export type SingleIntimatePrivilege = RecordOf<typeof SingleIntimatePrivilege>

/** How close two users are, and what this allows them. */
export const PrivateIntimateInfo = record('PrivateIntimateInfo', {
  cpInfo: object.filled(CpInfo),
  intimate: object.filled(IntimateBean),
  privilege: text.strict(),
  suffix: text.strict(),
  privilegeList: list.strict(SingleIntimatePrivilege),
})
export type PrivateIntimateInfo = RecordOf<typeof PrivateIntimateInfo>

/** Loads how close the user and a friend are. The callers tell the user of a failure. */
export const loadIntimacy = post('social/friend/chat/intimate', PrivateIntimateInfo).takes<{
  friendId: number
}>()
