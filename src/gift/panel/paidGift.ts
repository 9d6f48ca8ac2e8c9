import { unsentMark } from '~/im/localExtra'
import { ChatGiftBean } from '~/im/messageTypes/giftMessage'
import { ChatBusinessInfo } from '~/im/models/ChatBusinessInfo'
import { type ChatMessage, contentOf } from '~/im/models/ChatMessage'
import { contentToSend, type ImMessageSender } from '~/im/send/ImMessageSender'
import type { ImMessageChange } from '~/platform/im'
import type { SendGiftResult } from '../models/SendGiftResult'

/**
 * How the message of a gift changes once the gift is paid for: what the service says of the gift replaces what the
 * catalogue says.
 */
export function paidGift(
  sender: ImMessageSender,
  message: ChatMessage,
  { giftInfo, consumeBeans, presentCash, tipsInfo }: SendGiftResult,
): ImMessageChange {
  const gift = contentOf(message, 'Gift') ?? ChatGiftBean.missing
  const { quoteInfo } = message.business
  return {
    content: contentToSend('Gift', {
      ...gift,
      giftName: giftInfo.giftName || gift.giftName,
      giftPic: giftInfo.giftPic || gift.giftPic,
      count: giftInfo.count || gift.count,
      price: consumeBeans || gift.price,
      specialParams: giftInfo.specialParams.webpUrl ? giftInfo.specialParams : gift.specialParams,
    }),
    extra: sender.extra(ChatBusinessInfo.make({ presentCash, tipsInfo, quoteInfo })),
    localExtra: unsentMark('IM'),
  }
}
