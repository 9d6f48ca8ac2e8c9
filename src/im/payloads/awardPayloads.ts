import { flag, int, list, map, object, type RecordOf, record, text } from '~/core/record'

// Payloads of the server's events about awards, recharge, red packets and VIP. Each names the event kinds that carry it.

/** AwardLottery */
export const AwardLotteryBean = record('AwardLotteryBean', {
  prodName: text.strict(),
  prodPic: text.strict(),
  touchUrl: text.strict(),
  userIds: list.strict(int.strict()),
})
export type AwardLotteryBean = RecordOf<typeof AwardLotteryBean>

/** CommonAward */
export const AwardDetail = record('AwardDetail', {
  awardPic: text.strict(),
  awardName: text.strict(),
  awardCount: text.strict(),
  awardPicRes: int.strict(),
  tips: text.strict(),
  title: text.strict(),
  touchName: text.strict(),
  touchType: text.strict(),
  touchValue: text.strict(),
  noText: text.strict(),
})
export type AwardDetail = RecordOf<typeof AwardDetail>

/** CommonAwardList */
export const AwardDetailList = record('AwardDetailList', {
  tips: text.strict(),
  title: text.strict(),
  touchName: text.strict(),
  touchType: text.strict(),
  touchValue: text.strict(),
  noText: text.strict(),
  awardList: list.strict(AwardDetail),
})
export type AwardDetailList = RecordOf<typeof AwardDetailList>

/** FirstChargeResult */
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

/** RechargeBagAward */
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

/** DrawRemind */
export const DrawRemindBean = record('DrawRemindBean', {
  withdrawUrl: text.strict(),
  cash: text.strict(),
})
export type DrawRemindBean = RecordOf<typeof DrawRemindBean>

/** OpenVipResult */
export const OpenVipEventBean = record('OpenVipEventBean', {
  content: text.strict(),
  success: flag(),
})
export type OpenVipEventBean = RecordOf<typeof OpenVipEventBean>

/** HelpRedPacket */
export const CashAssistancePopBean = record('CashAssistancePopBean', {
  award: int.strict(),
  remainTime: int.strict(),
  touchType: text.strict(),
  touchValue: text.strict(),
  title: text.strict(),
})
export type CashAssistancePopBean = RecordOf<typeof CashAssistancePopBean>

/** DownLoadRedPacketPop */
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

/** LuckyBagReceiveTips */
export const LuckyBagReceiveTipsBean = record('LuckyBagReceiveTipsBean', {
  content: text.strict(),
})
export type LuckyBagReceiveTipsBean = RecordOf<typeof LuckyBagReceiveTipsBean>

/** GoldExpendPop */
export const GoldExpendPopBean = record('GoldExpendPopBean', {
  totalBean: int.strict(),
  consumeBean: int.strict(),
  touchType: text.strict(),
  touchValue: text.strict(),
  title: text.strict(),
  picValue: text.strict(),
})
export type GoldExpendPopBean = RecordOf<typeof GoldExpendPopBean>

/** RedPacketRainRoundFreeNew */
export const RedPacketRainRoundFreeBean = record('RedPacketRainRoundFreeBean', {
  expireTimestamp: int.strict(),
  url: text.strict(),
  friendIds: text.strict(),
})
export type RedPacketRainRoundFreeBean = RecordOf<typeof RedPacketRainRoundFreeBean>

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

/** VipRechargePopup */
export const NewVipGuideBean = record('NewVipGuideBean', {
  touchType: text.strict(),
  touchValue: text.strict(),
  tips: text.strict(),
  content: object.strict(NewVipGuideContentBean),
})
export type NewVipGuideBean = RecordOf<typeof NewVipGuideBean>
