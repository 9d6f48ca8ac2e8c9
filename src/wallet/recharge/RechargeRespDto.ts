import { int, list, object, type RecordOf, record, text } from '~/core/record'
import { AdItem } from '~/im/models/ChatHomeInfo'

/** A package of coins. */
export const RechargeTpl = record('RechargeTpl', {
  /** All coins of the package, with those that are given on top. */
  beans: int(),
  /** In yuan. */
  money: int(),
  tplId: int(),
  /** What HarmonyOS's shop calls it. */
  productId: text.strict(),
  /** The address of a picture for the corner. */
  leftTag: text.strict(),
  givenBeans: int(),
  /** Coins more for those who pay by Alipay. */
  givenBeansForAlipay: text.strict(),
  tips: text.strict(),
})
export type RechargeTpl = RecordOf<typeof RechargeTpl>

export const RechargeTopTips = record('RechargeTopTips', {
  content: text.strict(),
  detailPic: text.strict(),
  detailUrl: text.strict(),
})
export type RechargeTopTips = RecordOf<typeof RechargeTopTips>

/** The user's coins, and what more of them cost. */
export const RechargeRespDto = record('RechargeRespDto', {
  beans: int(),
  /** Coins that were bought. */
  rechargeBeans: int(),
  /** Coins that the service has given. */
  platformBeans: int(),
  customerUrl: text.strict(),
  /** Names the ways to pay that are offered: "WXPayApp,AlipayApp". */
  payTypes: text.strict(),
  wxPayAggregationType: text.strict(),
  /** "LianAPPAlipay" sends those who pay by Alipay to a gateway. */
  alipayAggregationType: text.strict(),
  miniProgramId: text.strict(),
  tplList: list(RechargeTpl),
  adList: list(AdItem),
  topTips: object(RechargeTopTips),
})
export type RechargeRespDto = RecordOf<typeof RechargeRespDto>
