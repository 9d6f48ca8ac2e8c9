import { flag, int, list, type RecordOf, record, text } from '~/core/record'

/** A card that is sold for a companion: while the card lasts, talking with the companion costs nothing. */
export const AITplBean = record('AITplBean', {
  tplId: int.strict(),
  tplName: text.strict(),
  tplType: text.strict(),
  tplDesc: text.strict(),
  /** In yuan, as are `discountMoney` and `money`. */
  originalMoney: int.strict(),
  discountMoney: int.strict(),
  money: int.strict(),
  hasCoupon: flag(),
  hasAd: flag(),
  couponId: int.strict(),
  couponTitle: text.strict(),
  couponMoney: int.strict(),
  /** Seconds until the coupon ends; 0 without a coupon. */
  couponExpire: int.strict(),
  leftTag: text.strict(),
})
export type AITplBean = RecordOf<typeof AITplBean>

/** The user's card for a companion, and the cards that the user can buy. */
export const AIPayBean = record('AIPayBean', {
  /** How long the user's card lasts: -1 without end, 0 without a card. */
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
