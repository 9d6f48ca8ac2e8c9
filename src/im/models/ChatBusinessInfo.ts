import { flag, int, jsonBool, object, type RecordOf, record, text } from '~/core/record'
import { TplBean } from './TplBean'

/** The message or post that a message quotes. */
export const ChatQuoteInfo = record('ChatQuoteInfo', {
  quoteType: text.strict(),
  postId: int(),
  postType: text.strict(),
  content: text.strict(),
  pic: text.strict(),
  userId: int(),
})
export type ChatQuoteInfo = RecordOf<typeof ChatQuoteInfo>

/** The quoted post in the form in which requests name it. */
export type QuoteKeys = { quoteType?: string; postId?: number }
export function quoteKeysOf(quote: ChatQuoteInfo | null): QuoteKeys {
  if (!quote) return {}
  return { quoteType: quote.quoteType, ...(quote.postId > 0 && { postId: quote.postId }) }
}

/** Details that the service adds to a message: income, costs, tips and a quote. */
export const ChatBusinessInfo = record('ChatBusinessInfo', {
  presentCash: text.strict(),
  receivedCash: text.strict(),
  expiredText: text.strict(),
  freeChatUp: flag(),
  systemChat: jsonBool.strict(),
  /** Whether the message was inserted on this device, not sent through the messaging service. */
  simulate: jsonBool.strict(),
  hadPaid: jsonBool.strict(),
  /** The service's id of the message. */
  msgId: text.strict(),
  tipsInfo: object.strict(TplBean),
  quoteInfo: object.strict(ChatQuoteInfo),
})
export type ChatBusinessInfo = RecordOf<typeof ChatBusinessInfo>

export function mergeBusinessInfo(
  base: ChatBusinessInfo | null,
  overlay: ChatBusinessInfo,
): ChatBusinessInfo {
  if (!base) return overlay
  return {
    presentCash: overlay.presentCash || base.presentCash,
    receivedCash: overlay.receivedCash || base.receivedCash,
    expiredText: overlay.expiredText || base.expiredText,
    msgId: overlay.msgId || base.msgId,
    freeChatUp: overlay.freeChatUp || base.freeChatUp,
    systemChat: overlay.systemChat || base.systemChat,
    simulate: overlay.simulate || base.simulate,
    hadPaid: overlay.hadPaid || base.hadPaid,
    tipsInfo: overlay.tipsInfo ?? base.tipsInfo,
    quoteInfo: overlay.quoteInfo ?? base.quoteInfo,
  }
}

/** An amount of yuan in a message; "" when the text is no number, since other words could pass for the service's. */
export const amountIn = (text: string): string => (/^\d{1,6}(\.\d{1,4})?$/.test(text) ? text : '')
