import { flag, int, map, maybe, type RecordOf, record, text } from '~/core/record'
import { brief } from '~/core/upTo'
import { serverEvents } from '~/im/events/serverEvents'
import { ChatGiftBean } from '~/im/messageTypes/giftMessage'

export const SendGiftEvent = record('SendGiftEvent', {
  giftId: int.strict(),
  count: int.strict(),
  seconds: int.strict(),
  toUserId: int.strict(),
  userId: int.strict(),
  luckBeans: int.strict(),
  totalBeans: int.strict(),
  level: int.strict(),
  times: int.strict(),
  time: int.strict(),
  nickname: brief(text.strict()),
  giftPic: text.strict(),
  toNickname: brief(text.strict()),
  giftName: text.strict(),
  headPic: text.strict(),
  toHeadPic: text.strict(),
  headFrame: text.strict(),
  timeStr: text.strict(),
  luckAnima: text.strict(),
  nickColor: text.strict(),
  isMyself: flag(),
  cacheIt: flag(),
  upgrade: flag(),
})
export type SendGiftEvent = RecordOf<typeof SendGiftEvent>

export const RebateGiftAwardBean = record('RebateGiftAwardBean', {
  awardBeans: int.strict(),
  gift: maybe(map.strict()),
})
export type RebateGiftAwardBean = RecordOf<typeof RebateGiftAwardBean>

export const LuckGiftEvent = record('LuckGiftEvent', {
  userId: int.strict(),
  luckTotalBeans: int.strict(),
  nickname: brief(text.strict()),
  giftName: text.strict(),
})
export type LuckGiftEvent = RecordOf<typeof LuckGiftEvent>

export const SuperLuckGiftEvent = record('SuperLuckGiftEvent', {
  coin: int.strict(),
  userId: int.strict(),
  goodsName: text.strict(),
  goodsPicId: text.strict(),
  nickname: brief(text.strict()),
})
export type SuperLuckGiftEvent = RecordOf<typeof SuperLuckGiftEvent>

export const AnimEventBean = record('AnimEventBean', {
  gifUrl: text.strict(),
  svgaUrl: text.strict(),
  webUrl: text.strict(),
})
export type AnimEventBean = RecordOf<typeof AnimEventBean>

/** Gifts and their effects. */
export const giftEvents = serverEvents({
  SendGift: SendGiftEvent,
  SendGiftStream: SendGiftEvent,
  Gift: ChatGiftBean,
  RebateGift: RebateGiftAwardBean,
  LuckGift: LuckGiftEvent,
  SUPER_LUCK_GIFT: SuperLuckGiftEvent,
  ANIMATION: AnimEventBean,
})
