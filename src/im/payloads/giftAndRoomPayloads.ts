import { flag, int, list, map, maybe, type RecordOf, record, text } from '~/core/record'

// Payloads of the server's events about gifts, room audience, levels, guards and operator actions. Each names the event kinds that carry it.

/** SendGift, SendGiftStream */
export const SendGiftEvent = record('SendGiftEvent', {
  giftId: int.strict(),
  count: int.strict(),
  seconds: int.strict(),
  toUserId: int.strict(),
  userId: int.strict(),
  luckBeans: int.strict(),
  totalBeans: int.strict(),
  level: int.strict(),
  times: int.strict(),
  time: int.strict(),
  nickname: text.strict(),
  giftPic: text.strict(),
  toNickname: text.strict(),
  giftName: text.strict(),
  headPic: text.strict(),
  toHeadPic: text.strict(),
  headFrame: text.strict(),
  timeStr: text.strict(),
  luckAnima: text.strict(),
  nickColor: text.strict(),
  isMyself: flag(),
  cacheIt: flag(),
  upgrade: flag(),
})
export type SendGiftEvent = RecordOf<typeof SendGiftEvent>

/** RebateGift */
export const RebateGiftAwardBean = record('RebateGiftAwardBean', {
  awardBeans: int.strict(),
  gift: maybe(map.strict()),
})
export type RebateGiftAwardBean = RecordOf<typeof RebateGiftAwardBean>

/** AnchorLevelChange */
export const AnchorUpgradeEvent = record('AnchorUpgradeEvent', {
  newAnchorLevel: int.strict(),
  oldAnchorLevel: int.strict(),
  newAnchorLevelPic: int.strict(),
  programId: int.strict(),
})
export type AnchorUpgradeEvent = RecordOf<typeof AnchorUpgradeEvent>

/** UserUpLevel */
export const UserUpLevelBean = record('UserUpLevelBean', {
  newLevel: int.strict(),
  levelType: text.strict(),
  headPic: text.strict(),
  friendHeadPic: text.strict(),
})
export type UserUpLevelBean = RecordOf<typeof UserUpLevelBean>

/** RoyalChangeAnimation */
export const RoyalChangeEventBean = record('RoyalChangeEventBean', {
  bgColor: text.strict(),
  display: text.strict(),
  headFrame: text.strict(),
  headPic: text.strict(),
  nickname: text.strict(),
  programId: int.strict(),
  programName: text.strict(),
  royalChangeTypeText: text.strict(),
  royalLevelName: text.strict(),
  royalPic: text.strict(),
  royalSpecialText: text.strict(),
  svgaUrl: text.strict(),
  webUrl: text.strict(),
})
export type RoyalChangeEventBean = RecordOf<typeof RoyalChangeEventBean>

/** UserExpChange */
export const UserExpChangeEvent = record('UserExpChangeEvent', {
  newLevel: int.strict(),
  time: int.strict(),
  needExpValue: int.strict(),
  userId: int.strict(),
  newExp: int.strict(),
  level: int.strict(),
  times: int.strict(),
  totalBeans: int.strict(),
  giftBeans: int.strict(),
  cacheStartTime: int.strict(),
  giftName: text.strict(),
  giftPic: text.strict(),
  upgrade: flag(),
  cacheIt: flag(),
  isLuck: flag(),
})
export type UserExpChangeEvent = RecordOf<typeof UserExpChangeEvent>

/** OpenGuard, OpenExperienceGuard */
export const OpenGuardEvent = record('OpenGuardEvent', {
  months: int.strict(1),
  userId: int.strict(),
  nickname: text.strict(),
  headPic: text.strict(),
})
export type OpenGuardEvent = RecordOf<typeof OpenGuardEvent>

/** LuckGift */
export const LuckGiftEvent = record('LuckGiftEvent', {
  userId: int.strict(),
  luckTotalBeans: int.strict(),
  nickname: text.strict(),
  giftName: text.strict(),
})
export type LuckGiftEvent = RecordOf<typeof LuckGiftEvent>

/** SUPER_LUCK_GIFT */
export const SuperLuckGiftEvent = record('SuperLuckGiftEvent', {
  coin: int.strict(),
  userId: int.strict(),
  goodsName: text.strict(),
  goodsPicId: text.strict(),
  nickname: text.strict(),
})
export type SuperLuckGiftEvent = RecordOf<typeof SuperLuckGiftEvent>

/** SendDanmu, BROADCAST */
export const BarrageEvent = record('BarrageEvent', {
  userLevel: int.strict(),
  royalLevel: int.strict(),
  anchorLevel: int.strict(),
  royalDmLevel: int.strict(),
  userId: int.strict(),
  eventCode: text.strict(),
  nickname: text.strict(),
  headPic: text.strict(),
  royalPic: text.strict(),
  content: text.strict(),
  mystery: flag(),
})
export type BarrageEvent = RecordOf<typeof BarrageEvent>

/** ANIMATION */
export const AnimEventBean = record('AnimEventBean', {
  gifUrl: text.strict(),
  svgaUrl: text.strict(),
  webUrl: text.strict(),
})
export type AnimEventBean = RecordOf<typeof AnimEventBean>

/** RoomUsersChange */
export const RoomUserChangeEvent = record('RoomUserChangeEvent', {
  royalCount: int.strict(),
  visitCount: int.strict(),
  totalCount: int.strict(),
  programId: int.strict(),
  honorCount: int.strict(),
  guardCount: int.strict(),
  changes: list.strict(map.strict()),
})
export type RoomUserChangeEvent = RecordOf<typeof RoomUserChangeEvent>

/** RoomHeatChange */
export const RoomHeatChangeBean = record('RoomHeatChangeBean', {
  heatValue: int.strict(),
})
export type RoomHeatChangeBean = RecordOf<typeof RoomHeatChangeBean>

/** KickUser, BanUser, BanUserDevice, BanUserLiving, BlockProgram */
export const OperatorMessageBean = record('OperatorMessageBean', {
  programId: int.strict(),
  nickname: text.strict(),
  time: text.strict(),
  toast: text.strict(),
})
export type OperatorMessageBean = RecordOf<typeof OperatorMessageBean>
