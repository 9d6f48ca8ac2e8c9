import { isJsonMap } from '~/core/json'
import { KeptList } from '~/core/KeptList'
import { imManager } from '~/im/connection/IMManager'
import { parseImMessage } from '~/im/decode/parseImMessage'
import { contentOf } from '~/im/models/ChatMessage'
import { ImMessageSender } from '~/im/send/ImMessageSender'
import { isMyImUserId } from '~/im/userIds'
import type { ImMessage } from '~/platform/im'

/** The messages of gifts that are being paid for, as they stand in the chat when nobody learns what became of it. */
export const giftsInPayment = new KeptList('gifts_in_payment', '礼物消息保存失败')

/** Puts the gifts into their chats whose payment the app has not lived to see. A tap there goes on with them. */
export function showInterruptedGifts(signal: AbortSignal): void {
  const interrupted = giftsInPayment.entries
    .flatMap(({ message }) => (isJsonMap(message) ? [message as unknown as ImMessage] : []))
    .filter(({ senderUserId }) => isMyImUserId(senderUserId))
  const show = async () => {
    for (const message of interrupted.splice(0)) {
      const isInChat = await imManager.getLocalMessage(message.uid)
      if (!isInChat) await new ImMessageSender(message.targetId).insert(message)
      await giftsInPayment.remove(message.uid)
    }
  }
  imManager.onOpened(show, signal)
  if (imManager.currentEngine) void show()
}

/** A gift in the newest part of a chat that the user has sent without learning whether it was paid for. */
export async function findUnpaidGift(
  peerId: string,
  giftId: number,
  count: number,
): Promise<ImMessage | null> {
  const newest = await imManager.getHistoryMessages(peerId)
  const unpaid = newest?.find((message) => {
    const parsed = parseImMessage(message)
    const gift = contentOf(parsed, 'Gift')
    return parsed.failType === 'WEB' && gift?.giftId === giftId && gift.count === count
  })
  return unpaid ?? null
}
