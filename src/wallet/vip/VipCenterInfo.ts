import { flag, int, list, object, type RecordOf, real, record, text } from '~/core/record'
import { SvgaInfo } from '~/ui/motion/svga/SvgaInfo'

export const TplCoupon = record('TplCoupon', {
  couponId: int.strict(),
  /** How many yuan it takes off. The prices of the plan are those after that. */
  money: real.strict(),
  /** Seconds until the coupon ends, counted from the answer that names it. */
  expireSecond: int.strict(),
})
export type TplCoupon = RecordOf<typeof TplCoupon>

/** A membership for so many days. */
export const VipTpl = record('VipTpl', {
  dayMoney: text.strict(),
  days: int.strict(),
  discount: text.strict(),
  /** In yuan. */
  money: int.strict(),
  originalMoney: int.strict(),
  tips: text.strict(),
  tplId: int.strict(),
  tplName: text.strict(),
  /** The service proposes it. */
  selected: flag(),
  /** The address of a picture for the corner. */
  leftTag: text.strict(),
  /** What comes with it, in the service's words. */
  sendMoney: text.strict(),
  preciseMoney: real.strict(),
  originalPreciseMoney: real.strict(),
  coupon: object.strict(TplCoupon),
  /** Is paid for again and again, until the user ends it. */
  cyclePay: flag(),
  cyclePayTips: text.strict(),
  /** What HarmonyOS's shop calls it. */
  productId: text.strict(),
})
export type VipTpl = RecordOf<typeof VipTpl>

/** A privilege of members. */
export const VipPrivilege = record('VipPrivilege', {
  icon: text.strict(),
  detailIcon: text.strict(),
  svgInfo: object.strict(SvgaInfo),
  orderNum: int.strict(),
  remark: text.strict(),
  title: text.strict(),
  subTitle: text.strict(),
  /** The privilege's name for the service, such as "VipVisitor". */
  type: text.strict(),
  coupon: object.strict(TplCoupon),
})
export type VipPrivilege = RecordOf<typeof VipPrivilege>

/** The user's membership, and what more of it costs. */
export const VipCenterInfo = record('VipCenterInfo', {
  detail: text.strict(),
  headPic: text.strict(),
  nickname: text.strict(),
  nickColor: text.strict(),
  /** The user is a member. */
  opened: flag(),
  /** Names the ways to pay that are offered: "WXPayApp,AlipayApp". */
  payTypes: text.strict(),
  privilegeList: list.strict(VipPrivilege),
  tplList: list.strict(VipTpl),
  cyclePayTplList: list.strict(VipTpl),
  /** The user has agreed to pay again and again. */
  hasCyclePay: flag(),
  /** Not followed: nobody agrees to that for the user. */
  autoChooseAgreement: flag(),
  userId: int.strict(),
  protocolUrl: text.strict(),
  hasCoupon: flag(),
  wxRechargeTpl: object.filled(VipTpl),
  cyclePayProtocolUrl: text.strict(),
  remainDays: int.strict(),
})
export type VipCenterInfo = RecordOf<typeof VipCenterInfo>

export const CyclePayResult = record('CyclePayResult', {
  /** What Alipay has to know. */
  content: text.strict(),
  agreementType: text.strict(),
  /** "SignAndPay": the user signs, and Alipay pays by itself. "PayAndSign": the user pays, and signs by that. */
  type: text.strict('SignAndPay'),
  externalAgreementNo: text.strict(),
})
export type CyclePayResult = RecordOf<typeof CyclePayResult>
