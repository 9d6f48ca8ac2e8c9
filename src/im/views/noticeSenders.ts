import type { IconName } from '~/ui/pictures/Icon'
import { conversationLook } from './conversationLook'

export interface NoticeSenderStyle {
  readonly title: string
  readonly picture: string
  /** The icon that is shown when the picture is missing. */
  readonly icon: IconName
}

const others: Readonly<Record<string, NoticeSenderStyle>> = {
  friendNoticeSender: {
    title: '禾友通知',
    picture: 'assets/images/common/icon_message_friend.png',
    icon: 'people',
  },
  commentNoticeSender: {
    title: '评论',
    picture: 'assets/images/common/icon_message_comment.png',
    icon: 'message',
  },
  praiseNoticeSender: {
    title: '点赞',
    picture: 'assets/images/common/icon_message_praise.png',
    icon: 'heart',
  },
}

/** The look of a notice account's conversation; null for people. */
export function noticeSenderStyleOf(targetId: string): NoticeSenderStyle | null {
  if (targetId === 'systemNoticeSender') {
    return { title: '系统通知', picture: conversationLook().systemNoticeIcon, icon: 'bell' }
  }
  return Object.hasOwn(others, targetId) ? (others[targetId] ?? null) : null
}
