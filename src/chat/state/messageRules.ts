import type { ChatMessage } from '~/im/models/ChatMessage'
import { isMyImUserId } from '~/im/userIds'

// The rules of a message list, whose oldest message comes first. After a change the functions look only at the range
// that it touches, and replace a message only when it comes out different.

const HEADER_GAP_MS = 120_000
const replyTypes = ['Text', 'Pic', 'Audio']
const incomeTypes = [...replyTypes, 'PhoneRecord']

export const sentTimeOf = ({ sdkMessage }: ChatMessage): number => sdkMessage.sentTime

/** The last message that the user has sent. */
export const newestOwnOf = (messages: readonly ChatMessage[]): ChatMessage | undefined =>
  messages.findLast(({ sdkMessage, business }) => sdkMessage.direction === 'send' && !business.simulate)

/** Marks the messages with a time above them: more than two minutes have passed since the message before. */
export function markTimeHeaders(messages: ChatMessage[], from = 0, to = messages.length): void {
  for (let i = Math.max(0, from); i < Math.min(to, messages.length); i++) {
    const message = messages[i] as ChatMessage
    const time = sentTimeOf(message)
    const before = messages[i - 1]
    const after = messages[i + 1]
    const followedByOlder = after !== undefined && sentTimeOf(after) > 0 && sentTimeOf(after) < time
    const showTime = !followedByOlder && (!before || time - sentTimeOf(before) > HEADER_GAP_MS)
    if (message.showTime !== showTime) messages[i] = { ...message, showTime }
  }
}

/**
 * Calculates how long each paid message waited for its answer, on both sides. A changed message can be the answer to
 * earlier ones, so these are looked at too, back to the answer before.
 */
export function computeReplyDelays(
  messages: ChatMessage[],
  myId: number | null,
  from = 0,
  to = messages.length,
): void {
  const isMine = ({ sdkMessage }: ChatMessage) => isMyImUserId(sdkMessage.senderUserId, myId)
  const replyAfter = (mine: boolean) => {
    for (let i = to; i < messages.length; i++) {
      const message = messages[i] as ChatMessage
      if (isReply(message) && isMine(message) === mine) return sentTimeOf(message)
    }
    return 0
  }
  const next = { mine: replyAfter(true), theirs: replyAfter(false) }
  const changed = messages.slice(from, to).filter(isReply)
  const settled = { mine: !changed.some(isMine), theirs: changed.every(isMine) }

  for (let i = to - 1; i >= 0 && (i >= from || !settled.mine || !settled.theirs); i--) {
    const message = messages[i] as ChatMessage
    const mine = isMine(message)
    if (mine) {
      const peerReplyDelayMs = isPaid(message) ? delay(message, next.theirs) : 0
      if (message.peerReplyDelayMs !== peerReplyDelayMs) messages[i] = { ...message, peerReplyDelayMs }
    } else {
      const replyDelayMs = isIncome(message) ? delay(message, next.mine) : 0
      if (message.replyDelayMs !== replyDelayMs) messages[i] = { ...message, replyDelayMs }
    }
    if (!isReply(message)) continue
    next[mine ? 'mine' : 'theirs'] = sentTimeOf(message)
    if (i < from) settled[mine ? 'mine' : 'theirs'] = true
  }
}

const delay = (message: ChatMessage, reply: number) => (reply > 0 ? reply - sentTimeOf(message) : 0)

/** Whether a message counts as an answer. One that was not sent has reached nobody. */
function isReply({ type, sdkMessage: { sentStatus } }: ChatMessage): boolean {
  return sentStatus !== 'failed' && sentStatus !== 'sending' && replyTypes.includes(type)
}

const isPaid = ({ business }: ChatMessage) => business.freeChatUp || Number(business.presentCash) > 0
const isIncome = ({ type, business }: ChatMessage) =>
  Number(business.presentCash) > 0 && incomeTypes.includes(type)
