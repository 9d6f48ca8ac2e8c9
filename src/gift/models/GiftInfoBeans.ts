import { flag, int, intOrNull, list, maybe, object, type RecordOf, record, text } from '~/core/record'
import { SpecialParams } from '~/im/messageTypes/giftMessage'
import { TplBean } from '~/im/models/TplBean'

/** A number of pieces that can be sent at a time. */
export const GoodsOptionCount = record('GoodsOptionCount', { countName: text.strict(), countValue: int() })
export type GoodsOptionCount = RecordOf<typeof GoodsOptionCount>

/** A line about a gift, with an icon that leads somewhere. */
export const GiftTips = record('GiftTips', {
  text: text.strict(),
  touchType: text.strict(),
  touchValue: text.strict(),
  icon: text.strict(),
})
export type GiftTips = RecordOf<typeof GiftTips>

/** A gift that can be sent. */
export const LiveGiftDto = record('LiveGiftDto', {
  prodType: text.strict(),
  bagCount: int(),
  changeMark: flag(),
  unlockLevel: int(),
  locked: text.strict(),
  showOnly: flag(),
  /** The gift's price in coins. */
  beans: int(),
  countItemList: list(GoodsOptionCount),
  /** The gift's id; -1 without one. */
  chatGiftId: int(-1),
  giftName: maybe(text.strict()),
  pic: text.strict(),
  selPic: text.strict(),
  typeCode: text.strict(),
  tips: object(GiftTips),
  userExp: int(),
  bag: flag(),
  specialParams: object.filled(SpecialParams),
  giftUnit: text.strict(),
  sealGift: text.strict(),
  sealPic: text.strict(),
  sealName: text.strict(),
  sealDays: int(),
  sealCustom: text.strict(),
  realRunwayBeans: int(),
  /** The signs in the corner of the gift's picture. */
  tagContent: maybe(text.strict()),
  showLove: flag(true),
  popMsg: maybe(text.strict()),
  anonymous: flag(),
  ruleUrl: text.strict(),
  luckyOrHigh: flag(),
  expTime: text.strict(),
  tipSkipType: text.strict(),
  discountBean: intOrNull(),
  discount: intOrNull(),
  discountCount: intOrNull(),
  giftCount: int(),
  tipsInfo: object(TplBean),
})
export type LiveGiftDto = RecordOf<typeof LiveGiftDto>

export const GiftGroupBeans = record('GiftGroupBeans', {
  typeCode: text.strict(),
  typeName: text.strict(),
  giftList: list(LiveGiftDto),
})
export type GiftGroupBeans = RecordOf<typeof GiftGroupBeans>

/** All gifts, and the user's coins. */
export const GiftInfoBeans = record('GiftInfoBeans', {
  showTab: text.strict(),
  giftGroupList: list(GiftGroupBeans),
  beans: int(),
  showFirstRecharge: flag(),
  showRechargeBag: flag(),
  bagChange: flag(),
})
export type GiftInfoBeans = RecordOf<typeof GiftInfoBeans>
