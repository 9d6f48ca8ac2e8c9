import { int, type RecordOf, record, text } from '~/core/record'
import { withPeerLinks } from '../decode/peerLinks'
import { parseSegments } from '../models/parseSegments'
import { type ProcessedTpl, TplBean } from '../models/TplBean'
import { myUserId } from '../userIds'
import { asText, mapIn } from './jsonTexts'
import { type MessageType, messageType, wordsType } from './MessageType'

// Messages that the service or the app writes into a chat, not a user.

export const IntimateTouchBean = record('IntimateTouchBean', {
  content: text.strict(),
  intimateLevel: int.strict(),
  changeValue: int.strict(),
})
export type IntimateTouchBean = RecordOf<typeof IntimateTouchBean>

export const RedPacketReminder = record('RedPacketReminder', { content: text.strict(), title: text.strict() })
export type RedPacketReminder = RecordOf<typeof RedPacketReminder>

export const AIChatTipsBean = record('AIChatTipsBean', {
  title: text.strict(),
  tips1: text.strict(),
  tips2: text.strict(),
  tips3: text.strict(),
})
export type AIChatTipsBean = RecordOf<typeof AIChatTipsBean>

/** A tip with links; it exists on this device alone. */
export const tipMessage: MessageType<ProcessedTpl, TplBean> = {
  read: (json) => parseSegments(TplBean.read(mapIn(json))),
  write: TplBean.write,
  fromPeer: withPeerLinks,
  summary: () => '[系统消息]',
  place: 'notice',
  isOfficial: true,
  isUnlisted: true,
}

export const intimacyMessage = messageType(IntimateTouchBean, {
  summary: ({ content }) => content,
  place: 'notice',
  isOfficial: true,
  isUnlisted: true,
})

export const redPacketMessage = messageType(RedPacketReminder, {
  summary: () => '[红包提醒]',
  preview: ({ content }) => content,
  place: 'notice',
  isOfficial: true,
})

/** The line that says who has taken back a message. */
export const recalledMessage = wordsType({ place: 'notice', isOfficial: true, isUnlisted: true })

/** Answers to choose from in a chat with an AI companion. */
export const aiSuggestionsMessage = messageType(AIChatTipsBean, {
  summary: () => '[AI回复建议]',
  place: 'card',
  isOfficial: true,
  isUnlisted: true,
})

/** A greeting for a new friend or family member. Everybody else, and its sender, sees an ordinary text. */
export const welcomeMessage = wordsType({
  isPlainText: ({ friendId }, sentByMe) => {
    const welcomed = asText(friendId)
    return sentByMe || (welcomed !== '' && welcomed !== String(myUserId()))
  },
})

export const familyJoinedMessage = wordsType({ isPlainText: (_, sentByMe) => sentByMe })
