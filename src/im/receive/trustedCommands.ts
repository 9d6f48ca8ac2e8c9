import type { ImMessage } from '~/platform/im'
import type { BaseCommandBean } from '../decode/commands'
import { parseSenderIdNum } from '../userIds'

const env = (import.meta.env ?? {}) as Record<string, string | undefined>
/** User numbers that the live service pushes from, beside its own accounts without a number. */
const trustedIds = new Set((env.VITE_IM_TRUSTED_SENDERS ?? '').split(',').filter(Boolean).map(Number))

/** What users' own apps send each other as commands. */
const peerEvents = /^(NetCall\w*|SendGift|SendGiftStream|Gift|ANIMATION)$/

/**
 * Commands ban users, open pages and make the app send texts, and any account can send a message that looks
 * like one. From an ordinary user only calls, gifts, animations and texts are taken.
 */
export function isTrustedCommand(command: BaseCommandBean, eventCode: string, message: ImMessage): boolean {
  const sender = parseSenderIdNum(message.senderUserId)
  if (sender === null || sender < 1 || trustedIds.has(sender)) return true
  return command.msgType !== 'Event' || peerEvents.test(eventCode)
}
