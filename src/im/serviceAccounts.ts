/** The accounts that the service's notices come from; each has a conversation of its own. */
const noticeSenders = [
  'systemNoticeSender',
  'praiseNoticeSender',
  'commentNoticeSender',
  'friendNoticeSender',
]

export const isNoticeConversation = (targetId: string): boolean => noticeSenders.includes(targetId)

/** The service's own account, whose conversation nobody sees. */
const SYSTEM_ACCOUNT = 'sd_admin'

export const isHiddenConversation = (targetId: string): boolean =>
  targetId === '' || targetId === SYSTEM_ACCOUNT
