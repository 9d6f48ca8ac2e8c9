import { flag, int, list, map, type RecordOf, record, text } from '~/core/record'
import { brief } from '~/core/upTo'
import { OperatorMessageBean } from '~/im/events/noticeEvents'
import { serverEvents } from '~/im/events/serverEvents'

export const AnchorUpgradeEvent = record('AnchorUpgradeEvent', {
  newAnchorLevel: int.strict(),
  oldAnchorLevel: int.strict(),
  newAnchorLevelPic: int.strict(),
  programId: int.strict(),
})
export type AnchorUpgradeEvent = RecordOf<typeof AnchorUpgradeEvent>

export const OpenGuardEvent = record('OpenGuardEvent', {
  months: int.strict(1),
  userId: int.strict(),
  nickname: brief(text.strict()),
  headPic: text.strict(),
})
export type OpenGuardEvent = RecordOf<typeof OpenGuardEvent>

export const BarrageEvent = record('BarrageEvent', {
  userLevel: int.strict(),
  royalLevel: int.strict(),
  anchorLevel: int.strict(),
  royalDmLevel: int.strict(),
  userId: int.strict(),
  eventCode: text.strict(),
  nickname: brief(text.strict()),
  headPic: text.strict(),
  royalPic: text.strict(),
  content: text.strict(),
  mystery: flag(),
})
export type BarrageEvent = RecordOf<typeof BarrageEvent>

export const RoyalChangeEventBean = record('RoyalChangeEventBean', {
  bgColor: text.strict(),
  display: text.strict(),
  headFrame: text.strict(),
  headPic: text.strict(),
  nickname: brief(text.strict()),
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

export const RoomHeatChangeBean = record('RoomHeatChangeBean', {
  heatValue: int.strict(),
})
export type RoomHeatChangeBean = RecordOf<typeof RoomHeatChangeBean>

/** Events about the audience of a room, its levels and its moderators. */
export const roomEvents = serverEvents({
  AnchorLevelChange: AnchorUpgradeEvent,
  OpenGuard: OpenGuardEvent,
  OpenExperienceGuard: OpenGuardEvent,
  SendDanmu: BarrageEvent,
  BROADCAST: BarrageEvent,
  RoyalChangeAnimation: RoyalChangeEventBean,
  UserExpChange: UserExpChangeEvent,
  RoomUsersChange: RoomUserChangeEvent,
  RoomHeatChange: RoomHeatChangeBean,
  KickUser: OperatorMessageBean,
  BanUserLiving: OperatorMessageBean,
  BlockProgram: OperatorMessageBean,
})
