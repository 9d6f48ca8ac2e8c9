import { int, type RecordOf, record, text } from '~/core/record'
import { brief } from '~/core/upTo'
import { firstNonEmptyText } from './jsonTexts'
import { messageType } from './MessageType'

// The messages of the service's notice accounts; each account has a conversation of its own.

/** A like or a comment on a post. */
export const SingleActionInMessage = record('SingleActionInMessage', {
  senderId: text.strict(),
  createTime: int.strict(),
  sex: text.strict(),
  nickname: brief(text.strict()),
  postId: int.strict(),
  pic: text.strict(),
  headPic: text.strict(),
  authMark: text.strict(),
  content: text.strict(),
  targetUserId: int.strict(),
  userId: int.strict(),
  userAnonymous: text.strict(),
  originalPoster: text.strict(),
  comment: text.strict(),
  age: int.strict(),
  videoCover: text.strict(),
})
export type SingleActionInMessage = RecordOf<typeof SingleActionInMessage>

export const FriendNoticeBean = record('FriendNoticeBean', {
  friendHeadPic: text.strict(),
  friendId: text.strict(),
  friendNickname: brief(text.strict()),
  userId: text.strict(),
  relationChangeType: text.strict(),
  intimateLevel: int.strict(),
})
export type FriendNoticeBean = RecordOf<typeof FriendNoticeBean>

export const ChatSystemBean = record('ChatSystemBean', {
  title: text.strict(),
  subTitle: text.strict(),
  body: text.strict(),
  icon: text.strict(),
  touchType: text.strict(),
  touchValue: text.strict(),
})
export type ChatSystemBean = RecordOf<typeof ChatSystemBean>

export const systemNotice = messageType(ChatSystemBean, {
  summary: ({ body, subTitle, title }) => firstNonEmptyText([body, subTitle, title], '系统通知'),
  isOfficial: true,
})
export const friendNotice = messageType(FriendNoticeBean, { summary: () => '[好友通知]', isOfficial: true })
export const praiseNotice = messageType(SingleActionInMessage, {
  summary: () => '[点赞通知]',
  isOfficial: true,
})
export const commentNotice = messageType(SingleActionInMessage, {
  summary: () => '[评论通知]',
  isOfficial: true,
})
