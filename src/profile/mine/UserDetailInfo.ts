import { flag, int, list, object, type RecordOf, record, text } from '~/core/record'
import { VisitInfo } from '~/im/models/ChatHomeInfo'
import { SignInInfo } from '~/wallet/signIn/SignInInfo'

export const UserBasic = record('UserBasic', {
  userId: text(),
  nickname: text.strict(),
  headPic: text.strict(),
  sex: text.strict(),
  /** Whether the portrait has been checked against the user's face. */
  headRealPeople: flag(),
  realName: flag(),
  nickColor: text.strict(),
})
export type UserBasic = RecordOf<typeof UserBasic>

export const VipInfo = record('VipInfo', {
  opened: flag(),
  detail: text.strict(),
})
export type VipInfo = RecordOf<typeof VipInfo>

export const UserDataTab = record('UserDataTab', {
  userDataTabType: text.strict(),
  addCount: int.strict(),
})
export type UserDataTab = RecordOf<typeof UserDataTab>

/** A tile whose picture and action the service chooses. */
export const MineFunction = record('MineFunction', {
  icon: text.strict(),
  touchType: text.strict(),
  touchValue: text.strict(),
})
export type MineFunction = RecordOf<typeof MineFunction>

export const AdInfo = record('AdInfo', {
  resUrl: text.strict(),
  touchType: text.strict(),
  touchValue: text.strict(),
})
export type AdInfo = RecordOf<typeof AdInfo>

/** The employee of the service who looks after this user. */
export const OperationCustomInfo = record('OperationCustomInfo', {
  userType: text.strict(),
  operationCustomUrl: text.strict(),
  /** The number of unread messages. */
  msgCnt: int.strict(),
})
export type OperationCustomInfo = RecordOf<typeof OperationCustomInfo>

/** Everything that the mine page shows. */
export const UserDetailInfo = record('UserDetailInfo', {
  userBasic: object.strict(UserBasic),
  vip: flag(),
  vipInfo: object.strict(VipInfo),
  visitInfo: object.strict(VisitInfo),
  userDataTabList: list.strict(UserDataTab),
  functionList: list.strict(MineFunction),
  activityList: list.strict(AdInfo),
  adList: list.strict(AdInfo),
  signInInfo: object.strict(SignInInfo),
  userScoreUrl: text.strict(),
  customerUrl: text.strict(),
  shareAppUrl: text.strict(),
  withdrawUrl: text.strict(),
  firstRecharge: flag(),
  /** Whether one of the user's reports has been answered. */
  newReport: flag(),
  operationCustomInfo: object.strict(OperationCustomInfo),
})
export type UserDetailInfo = RecordOf<typeof UserDetailInfo>

/** Marks today in the sign-in calendar, and says on the next reward whether it can be had today or tomorrow. */
export function normalizeMineSignIn(info: UserDetailInfo): UserDetailInfo {
  const { signInInfo } = info
  if (!signInInfo || signInInfo.signDetailList.length === 0) return info
  const { nowDayIndex, nowDaySigned } = signInInfo
  const next = nowDaySigned ? nowDayIndex + 1 : nowDayIndex
  const signDetailList = signInInfo.signDetailList.map((item) => ({
    ...item,
    currentIndex: item.dayIndex === nowDayIndex,
    tips: item.dayIndex !== next ? item.tips : nowDaySigned ? '明日领' : '今日领',
  }))
  return { ...info, signInInfo: { ...signInInfo, signDetailList } }
}
