import type { JsonMap } from '~/core/json'
import { int, object, type RecordOf, record, text } from '~/core/record'
import { isUploadedFile } from '~/media/upload/objectKey'
import { TplBean } from '../models/TplBean'
import { mapIn } from './jsonTexts'
import { messageType } from './MessageType'

/** The sound and the pictures of a gift's effect. */
export const SpecialParams = record('SpecialParams', {
  bgm: text(),
  svgaUrl: text(),
  webpUrl: text(),
  pics: text(),
  screenType: text(),
  count: int(),
})
export type SpecialParams = RecordOf<typeof SpecialParams>

export const ChatGiftBean = record('ChatGiftBean', {
  giftId: int(),
  giftName: text.strict(),
  giftPic: text.strict(),
  count: int.strict(1),
  price: int(),
  prodType: text.strict(),
  specialParams: object.strict(SpecialParams),
})
export type ChatGiftBean = RecordOf<typeof ChatGiftBean>

/**
 * A gift as it travels: in the form of the service's answer to its sending, but with only those fields that the chat
 * shows. The whole answer would tell the receiver the sender's balance.
 */
const SentGift = record('SentGift', {
  giftInfo: object.filled(
    record('SentGiftInfo', { giftName: text.strict(), giftPic: text.strict(), count: int.strict(1) }),
  ),
  form: object.filled(record('SentGiftForm', { chatGiftId: int(), prodType: text.strict() })),
  consumeBeans: int(),
  specialParams: object.strict(SpecialParams),
})

/** A gift in the form of the catalogue, which older versions of the app send. */
const CatalogueGift = record('CatalogueGift', {
  chatGiftId: int(),
  giftName: text.strict(),
  pic: text.strict(),
  giftCount: int.strict(1),
  beans: int(),
  prodType: text.strict(),
  specialParams: object.strict(SpecialParams),
})

function readGift(json: JsonMap): ChatGiftBean {
  if ('countItemList' in json) {
    const { chatGiftId, giftName, pic, giftCount, beans, prodType, specialParams } = CatalogueGift.read(json)
    return {
      ...{ giftId: chatGiftId, giftName, giftPic: pic, count: giftCount, price: beans },
      ...{ prodType, specialParams },
    }
  }
  const { giftInfo, form, consumeBeans, specialParams } = SentGift.read(json)
  return { ...giftInfo, giftId: form.chatGiftId, price: consumeBeans, prodType: form.prodType, specialParams }
}

export const giftMessage = messageType(ChatGiftBean, {
  summary: () => '[赠送礼物]',
  read: (json) => readGift(mapIn(json) ?? {}),
  write: ({ giftId, giftName, giftPic, count, price, prodType, specialParams }) =>
    SentGift.write({
      giftInfo: { giftName, giftPic, count },
      form: { chatGiftId: giftId, prodType },
      consumeBeans: price,
      specialParams,
    }),
  // An effect covers the whole chat, and with a picture of their own the sender could pass for the service.
  fromPeer: (gift) =>
    isUploadedFile(gift.specialParams?.webpUrl ?? '') ? { ...gift, specialParams: null } : gift,
  business: ({ tipsInfo }) => (tipsInfo ? { tipsInfo: TplBean.read(tipsInfo) } : {}),
})
