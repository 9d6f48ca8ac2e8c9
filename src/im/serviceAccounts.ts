import { buildSettings } from '~/core/buildSettings'
import type { MessageTypeName } from './messageTypes/messageTypes'

/**
 * The accounts that send the service's notices, with the type of their messages. Each has a conversation of its own.
 */
const noticeAccounts = {
  systemNoticeSender: 'SystemNotice',
  friendNoticeSender: 'FriendNotice',
  praiseNoticeSender: 'PraiseNotice',
  commentNoticeSender: 'CommentNotice',
} as const satisfies Readonly<Record<string, MessageTypeName>>
type NoticeAccount = keyof typeof noticeAccounts

export const isNoticeConversation = (targetId: string): targetId is NoticeAccount =>
  Object.hasOwn(noticeAccounts, targetId)

export const noticeTypeOf = (account: NoticeAccount) => noticeAccounts[account]

/** The service's own account; its conversation is hidden. */
const SYSTEM_ACCOUNT = 'sd_admin'

export const isHiddenConversation = (targetId: string): boolean =>
  targetId === '' || targetId === SYSTEM_ACCOUNT

/**
 * Whether an account belongs to the service, by its number or the lack of one. Users have numbers from 1 on; the build
 * may name some numbers that belong to the service too.
 */
export const isServiceNumber = (number: number | null): boolean =>
  number === null || number < 1 || buildSettings.trustedSenders.has(number)
