import { buildSettings } from '~/core/buildSettings'
import type { ImMessage } from '~/platform/im'
import type { BaseCommandBean } from '../decode/commands'
import { parseSenderIdNum } from '../userIds'

/** What users' own apps send each other as commands. */
const peerEvents = /^(NetCall\w*|SendGift|SendGiftStream|Gift|ANIMATION)$/

/**
 * Commands ban users, open pages and make the app send texts, and any account can send a message that looks
 * like one. From an ordinary user only calls, gifts, animations and texts are taken.
 */
export function isTrustedCommand(command: BaseCommandBean, eventCode: string, message: ImMessage): boolean {
  const sender = parseSenderIdNum(message.senderUserId)
  if (sender === null || sender < 1 || buildSettings.trustedSenders.has(sender)) return true
  return command.msgType !== 'Event' || peerEvents.test(eventCode)
}
