import { flag, int, list, object, type RecordOf, real, record, text } from '~/core/record'
import { SvgaInfo } from '~/ui/motion/svga/SvgaInfo'

export const TplCoupon = record('TplCoupon', {
  couponId: int.strict(),
  /** The discount in yuan. The prices of the plan already include it. */
  money: real.strict(),
  /** Seconds until the coupon ends, counted from the answer that names it. */
  expireSecond: int.strict(),
})
export type TplCoupon = RecordOf<typeof TplCoupon>

/** A plan: a membership for a number of days. */
export const VipTpl = record('VipTpl', {
  dayMoney: text.strict(),
  days: int.strict(),
  discount: text.strict(),
  /** The price in yuan. */
  money: int.strict(),
  originalMoney: int.strict(),
  tips: text.strict(),
  tplId: int.strict(),
  tplName: text.strict(),
  /** Whether the service suggests this plan. */
  selected: flag(),
  /** The address of a picture for the plan's corner. */
  leftTag: text.strict(),
  /** What the user gets on top, in words. */
  sendMoney: text.strict(),
  preciseMoney: real.strict(),
  originalPreciseMoney: real.strict(),
  coupon: object.strict(TplCoupon),
  /** Whether the plan renews itself, and is paid for each time, until the user ends it. */
  cyclePay: flag(),
  cyclePayTips: text.strict(),
  /** The plan's id in HarmonyOS's shop. */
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
  /** The service's name for the privilege, such as "VipVisitor". */
  type: text.strict(),
  coupon: object.strict(TplCoupon),
})
export type VipPrivilege = RecordOf<typeof VipPrivilege>

/** The user's membership, and the plans that are on offer. */
export const VipCenterInfo = record('VipCenterInfo', {
  detail: text.strict(),
  headPic: text.strict(),
  nickname: text.strict(),
  nickColor: text.strict(),
  /** Whether the user is a member. */
  opened: flag(),
  /** The offered ways to pay, such as "WXPayApp,AlipayApp". */
  payTypes: text.strict(),
  privilegeList: list.strict(VipPrivilege),
  tplList: list.strict(VipTpl),
  cyclePayTplList: list.strict(VipTpl),
  /** Whether the user has agreed to automatic renewal. */
  hasCyclePay: flag(),
  /** Ignored on purpose: the app doesn't agree to anything for the user. */
  autoChooseAgreement: flag(),
  userId: int.strict(),
  protocolUrl: text.strict(),
  hasCoupon: flag(),
  wxRechargeTpl: object.filled(VipTpl),
  cyclePayProtocolUrl: text.strict(),
  remainDays: int.strict(),
})
export type VipCenterInfo = RecordOf<typeof VipCenterInfo>

/**
 * How much membership the user has paid for: the days, and on top a contract that renews it. A contract alone is signed,
 * but not paid.
 */
export const membershipOf = ({ remainDays, opened, hasCyclePay }: VipCenterInfo): number =>
  2 * remainDays + Number(opened && hasCyclePay)

export const CyclePayResult = record('CyclePayResult', {
  /** The order in the form that Alipay takes. */
  content: text.strict(),
  agreementType: text.strict(),
  /** "SignAndPay" when the user signs and Alipay then takes the money; "PayAndSign" when paying also signs. */
  type: text.strict('SignAndPay'),
  externalAgreementNo: text.strict(),
})
export type CyclePayResult = RecordOf<typeof CyclePayResult>
