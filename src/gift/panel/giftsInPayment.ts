import { isJsonMap, type JsonMap } from '~/core/json'
import { KeptWork } from '~/core/KeptWork'
import { imManager } from '~/im/connection/IMManager'
import { parseImMessage } from '~/im/decode/parseImMessage'
import { contentOf } from '~/im/models/ChatMessage'
import { ImMessageSender } from '~/im/send/ImMessageSender'
import { isMyImUserId } from '~/im/userIds'
import type { ImMessage } from '~/platform/im'

/**
 * The messages of gifts that are being paid for, as they will stand in the chat when nobody learns whether the payment
 * has succeeded.
 */
class GiftsInPayment extends KeptWork {
  /**
   * Removes an entry if its message is in the device's store. Until then the entry is all that is left of a gift that
   * may be paid for.
   */
  async removeIfStored(id: string): Promise<void> {
    if (await imManager.getLocalMessage(id)) await this.remove(id)
  }
}

export const giftsInPayment = new GiftsInPayment('gifts_in_payment', '礼物消息保存失败')

/** Shows the gifts in their chats whose window was closed during the payment. A tap there goes on with the payment. */
export function showInterruptedGifts(signal: AbortSignal): void {
  const waiting: ImMessage[] = []
  const settled = new Set<string>()
  const showWhenLeft = async (message: ImMessage) => {
    const { uid, targetId } = message
    await giftsInPayment.takeTurn(uid)
    if (signal.aborted) return
    const isInChat = await imManager.getLocalMessage(uid)
    if (signal.aborted) return
    if (isInChat || settled.has(uid)) return giftsInPayment.remove(uid)
    await new ImMessageSender(targetId).insert(message)
    await giftsInPayment.removeIfStored(uid)
  }
  const show = () => waiting.splice(0).forEach((message) => void showWhenLeft(message))
  const take = ({ message }: JsonMap) => {
    const gift = isJsonMap(message) ? (message as unknown as ImMessage) : null
    if (gift && isMyImUserId(gift.senderUserId)) waiting.push(gift)
    if (imManager.currentEngine) show()
  }
  giftsInPayment.entries.forEach(take)
  giftsInPayment.followOtherWindows((id, entry) => (entry ? take(entry) : settled.add(id)), signal)
  imManager.onOpened(show, { signal })
}

/** Finds a gift in the newest part of a chat of which nobody knows whether it was paid for. */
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
