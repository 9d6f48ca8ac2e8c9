import { quoteKeysOf } from '~/im/models/ChatBusinessInfo'
import { type ChatMessage, contentOf } from '~/im/models/ChatMessage'
import type { CallOptions } from '~/net/endpoint'
import { SendChatGiftForm, type SendGiftResult } from '../models/SendGiftResult'
import { payForGift } from './payForGift'

/** Goes on with a gift of which nobody knows whether it was paid for. A service that charges once takes nothing more. */
export async function payForGiftAgain(
  friendId: number,
  message: ChatMessage,
  options: CallOptions,
): Promise<SendGiftResult> {
  const gift = contentOf(message, 'Gift')
  const form = SendChatGiftForm.make({
    ...{ friendId, chatGiftId: gift?.giftId, count: gift?.count, prodType: gift?.prodType },
    ...{ sourceType: 'Chat', ...quoteKeysOf(message.business.quoteInfo) },
  })
  return payForGift(form, message.localId, options)
}
