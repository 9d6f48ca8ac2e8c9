import { flag, int, intOrNull, list, object, type RecordOf, record, text } from '~/core/record'

/** A way to call somebody, with its price. */
export const NetCallPrice = record('NetCallPrice', {
  tipsColor: text.strict(),
  tips: text.strict(),
  /** "Call", "Invite" or "Touch": what a tap on this row does. */
  action: text.strict(),
  desc: text.strict(),
  freeTime: flag(),
  pic: text.strict(),
  prodId: intOrNull(),
  title: text.strict(),
  touchType: text.strict(),
  touchValue: text.strict(),
  callType: text.strict(),
})
export type NetCallPrice = RecordOf<typeof NetCallPrice>
export const isVideoPrice = ({ callType, touchType }: NetCallPrice): boolean =>
  callType === 'Video' || touchType === 'VideoCall'

export const NetCallPriceInfo = record('NetCallPriceInfo', {
  /** The number of coins that the user has. */
  beans: int(),
  callType: text.strict(),
  headImg: text.strict(),
  vip: object.strict(NetCallPrice),
  gold: object.strict(NetCallPrice),
  priceList: list.strict(NetCallPrice),
})
export type NetCallPriceInfo = RecordOf<typeof NetCallPriceInfo>
