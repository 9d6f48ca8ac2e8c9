import { int, list, maybe, object, type RecordOf, record, text } from '~/core/record'
import { AdItem } from '~/im/models/ChatHomeInfo'

/** A package of coins. */
export const RechargeTpl = record('RechargeTpl', {
  /** All coins of the package, including those given for free. */
  beans: int(),
  /** The price in yuan. */
  money: int(),
  tplId: int(),
  /** The package's id in HarmonyOS's shop. */
  productId: text(),
  /** The address of a picture for the package's corner. */
  leftTag: text(),
  givenBeans: int(),
  /** Extra coins for users who pay by Alipay. */
  givenBeansForAlipay: text(),
  tips: text(),
})
export type RechargeTpl = RecordOf<typeof RechargeTpl>

export const RechargeTopTips = record('RechargeTopTips', {
  content: text(),
  detailPic: text(),
  detailUrl: text(),
})
export type RechargeTopTips = RecordOf<typeof RechargeTopTips>

/** The user's coins, and the packages that are on offer. */
export const RechargeRespDto = record('RechargeRespDto', {
  beans: int(),
  /** The coins that the user has bought; null when the service doesn't count them apart. */
  rechargeBeans: maybe(int()),
  /** The coins that the user got for free. */
  platformBeans: int(),
  customerUrl: text(),
  /** The offered ways to pay, such as "WXPayApp,AlipayApp". */
  payTypes: text(),
  wxPayAggregationType: text(),
  /** "LianAPPAlipay" when payments by Alipay go through a payment gateway. */
  alipayAggregationType: text(),
  miniProgramId: text(),
  tplList: list(RechargeTpl),
  adList: list(AdItem),
  topTips: object(RechargeTopTips),
})
export type RechargeRespDto = RecordOf<typeof RechargeRespDto>

/** How many coins the user has, without those given for free where the service tells them apart. */
export const boughtCoinsOf = ({ rechargeBeans, beans, platformBeans }: RechargeRespDto): number =>
  Math.max(rechargeBeans ?? 0, beans - platformBeans)
