import { flag, int, list, type RecordOf, record, text } from '~/core/record'

/** A card that is sold for a companion: while the card lasts, talking with the companion costs nothing. */
export const AITplBean = record('AITplBean', {
  tplId: int.strict(),
  tplName: text.strict(),
  tplType: text.strict(),
  tplDesc: text.strict(),
  /** In yuan, as are the next two. */
  originalMoney: int.strict(),
  discountMoney: int.strict(),
  money: int.strict(),
  hasCoupon: flag(),
  hasAd: flag(),
  couponId: int.strict(),
  couponTitle: text.strict(),
  couponMoney: int.strict(),
  /** Seconds until the coupon ends; none at 0. */
  couponExpire: int.strict(),
  leftTag: text.strict(),
})
export type AITplBean = RecordOf<typeof AITplBean>

/** What the user has and can buy to talk with one companion. */
export const AIPayBean = record('AIPayBean', {
  /** -1 for a card without end, above 0 for one that runs out, 0 for none. */
  payExpireTime: int.strict(),
  payExpireTimeAt: text.strict(),
  userId: int.strict(),
  userName: text.strict(),
  userHeadpic: text.strict(),
  robotId: int.strict(),
  robotName: text.strict(),
  robotHeadpic: text.strict(),
  payTypes: text.strict(),
  tplList: list.strict(AITplBean),
  title: text.strict(),
})
export type AIPayBean = RecordOf<typeof AIPayBean>

export const hasEndlessCard = ({ payExpireTime }: AIPayBean): boolean => payExpireTime === -1
