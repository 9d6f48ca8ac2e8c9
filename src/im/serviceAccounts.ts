import { buildSettings } from '~/core/buildSettings'
import type { MessageTypeName } from './messageTypes/messageTypes'

/** The accounts that the service's notices come from, each with a conversation of its own, and what they write. */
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

/** The service's own account, whose conversation nobody sees. */
const SYSTEM_ACCOUNT = 'sd_admin'

export const isHiddenConversation = (targetId: string): boolean =>
  targetId === '' || targetId === SYSTEM_ACCOUNT

/**
 * Whether an account's number, or its lack of one, shows that it is the service's own. Users have numbers from 1
 * on; the build may name some from which the service pushes too.
 */
export const isServiceNumber = (number: number | null): boolean =>
  number === null || number < 1 || buildSettings.trustedSenders.has(number)
