import { flag, int, list, map, object, type RecordOf, record, text } from '~/core/record'
import { serverEvents } from '~/im/events/serverEvents'

export const SinglePack = record('SinglePack', {
  money: int.strict(),
  rebate: int.strict(),
  rechargeTplId: int.strict(),
  valueMoney: int.strict(),
  explain: text.strict(),
  awardCode: text.strict(),
  recom: text.strict(),
  subtitle: text.strict(),
  valuePic: text.strict(),
  received: text.strict(),
  selected: flag(),
  awardDetails: list.strict(map.strict()),
})
export type SinglePack = RecordOf<typeof SinglePack>

export const AwardLotteryBean = record('AwardLotteryBean', {
  prodName: text.strict(),
  prodPic: text.strict(),
  touchUrl: text.strict(),
  userIds: list.strict(int.strict()),
})
export type AwardLotteryBean = RecordOf<typeof AwardLotteryBean>

export const DrawRemindBean = record('DrawRemindBean', {
  withdrawUrl: text.strict(),
  cash: text.strict(),
})
export type DrawRemindBean = RecordOf<typeof DrawRemindBean>

export const SingleGiftBag = record('SingleGiftBag', {
  rebate: int.strict(),
  rechargeTplId: int.strict(),
  bagName: text.strict(),
  currentPrice: text.strict(),
  originalPrice: text.strict(),
  rebatePic: text.strict(),
  recom: text.strict(),
  received: text.strict(),
  awardList: list.strict(map.strict()),
})
export type SingleGiftBag = RecordOf<typeof SingleGiftBag>

export const CashAssistancePopBean = record('CashAssistancePopBean', {
  award: int.strict(),
  remainTime: int.strict(),
  touchType: text.strict(),
  touchValue: text.strict(),
  title: text.strict(),
})
export type CashAssistancePopBean = RecordOf<typeof CashAssistancePopBean>

export const DownLoadRedPacketPopInfo = record('DownLoadRedPacketPopInfo', {
  userId: int.strict(),
  endTime: int.strict(),
  award: text.strict(),
  confirmBtnText: text.strict(),
  content: text.strict(),
  downloadUrl: text.strict(),
  note: text.strict(),
  title: text.strict(),
  push: flag(),
})
export type DownLoadRedPacketPopInfo = RecordOf<typeof DownLoadRedPacketPopInfo>

export const RedPacketRainRoundFreeBean = record('RedPacketRainRoundFreeBean', {
  expireTimestamp: int.strict(),
  url: text.strict(),
  friendIds: text.strict(),
})
export type RedPacketRainRoundFreeBean = RecordOf<typeof RedPacketRainRoundFreeBean>

export const LuckyBagReceiveTipsBean = record('LuckyBagReceiveTipsBean', {
  content: text.strict(),
})
export type LuckyBagReceiveTipsBean = RecordOf<typeof LuckyBagReceiveTipsBean>

export const NewVipGuideCouponBean = record('NewVipGuideCouponBean', {
  couponTitle: text.strict(),
  money: int.strict(),
  vipType: text.strict(),
})
export type NewVipGuideCouponBean = RecordOf<typeof NewVipGuideCouponBean>

export const NewVipGuideVipPrivilegeBean = record('NewVipGuideVipPrivilegeBean', {
  pic: text.strict(),
  desc: text.strict(),
})
export type NewVipGuideVipPrivilegeBean = RecordOf<typeof NewVipGuideVipPrivilegeBean>

export const NewVipGuideContentBean = record('NewVipGuideContentBean', {
  coupon: object.strict(NewVipGuideCouponBean),
  vipPrivilege: object.strict(NewVipGuideVipPrivilegeBean),
})
export type NewVipGuideContentBean = RecordOf<typeof NewVipGuideContentBean>

export const NewVipGuideBean = record('NewVipGuideBean', {
  touchType: text.strict(),
  touchValue: text.strict(),
  tips: text.strict(),
  content: object.strict(NewVipGuideContentBean),
})
export type NewVipGuideBean = RecordOf<typeof NewVipGuideBean>

export const OpenVipEventBean = record('OpenVipEventBean', {
  content: text.strict(),
  success: flag(),
})
export type OpenVipEventBean = RecordOf<typeof OpenVipEventBean>

export const UserIdListBean = record('UserIdListBean', {
  userIds: list.strict(int.strict()),
})
export type UserIdListBean = RecordOf<typeof UserIdListBean>

/** The service's events about recharges, membership, rewards and red packets. */
export const walletEvents = serverEvents({
  FirstChargeResult: SinglePack,
  AwardLottery: AwardLotteryBean,
  DrawRemind: DrawRemindBean,
  RechargeBagAward: SingleGiftBag,
  HelpRedPacket: CashAssistancePopBean,
  DownLoadRedPacketPop: DownLoadRedPacketPopInfo,
  RedPacketRainRoundFreeNew: RedPacketRainRoundFreeBean,
  LuckyBagReceiveTips: LuckyBagReceiveTipsBean,
  VipRechargePopup: NewVipGuideBean,
  OpenVipResult: OpenVipEventBean,
  LianPayNotify: UserIdListBean,
})
