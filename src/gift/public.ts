import type { ChatQuoteInfo } from '~/im/models/ChatBusinessInfo'
import { codeOf } from '~/ui/dialogs/codeOf'

export interface GiftPanelOptions {
  /** The post that the first gift answers. */
  readonly quote?: ChatQuoteInfo | null
  /** Runs when a gift has carried the post. */
  readonly onQuoteSent?: () => void
}

/** Lets the user send gifts to a person, in a sheet over the page. Ends when the sheet has closed. */
export async function showGiftPanel(peerId: string, options: GiftPanelOptions = {}): Promise<void> {
  const code = await codeOf(import('./panel/GiftPanel'))
  await code?.openGiftPanel(peerId, options)
}

/** Offers to send a person the same gift in return. */
export async function showReturnGift(peerId: string, giftId: number): Promise<void> {
  const code = await codeOf(import('./answer/ReturnGiftDialog'))
  await code?.openReturnGiftDialog(peerId, giftId)
}
