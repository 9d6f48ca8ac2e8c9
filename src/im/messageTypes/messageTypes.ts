import type { Json } from '~/core/json'
import { callRecordMessage } from './callRecordMessage'
import { animatedEmojiMessage, memeMessage } from './expressionMessages'
import { giftMessage } from './giftMessage'
import { familyInviteMessage, inviteMessage, redPacketRainInviteMessage } from './inviteMessages'
import { asText } from './jsonTexts'
import { type MessageType, wordsType } from './MessageType'
import { aiVoiceMessage, pictureMessage, voiceMessage } from './mediaMessages'
import { commentNotice, friendNotice, praiseNotice, systemNotice } from './noticeMessages'
import { postMessage } from './postMessage'
import {
  aiSuggestionsMessage,
  familyJoinedMessage,
  intimacyMessage,
  recalledMessage,
  redPacketMessage,
  tipMessage,
  welcomeMessage,
} from './serviceMessages'

/**
 * Every type of message, by the name that travels. A new type gets its record and its row in a file beside this file,
 * its name here, and a view in `chat/rows/messageViews`; notices have theirs in `im/views/notices`. Where strangers
 * send it, `fromPeer` limits what it can do. The tests ask for an example.
 */
export const messageTypes = {
  Text: wordsType({
    toIm: (text) => ({ kind: 'text', text }),
    fromIm: (im) => (im.kind === 'text' ? (asText(im.text).trim() ? asText(im.text) : '*???*') : null),
  }),
  Pic: pictureMessage,
  Audio: voiceMessage,
  AIVoiceText: aiVoiceMessage,
  Gift: giftMessage,
  Expression_Animation: animatedEmojiMessage,
  Expression_Image: memeMessage,
  PhoneRecord: callRecordMessage,
  MessageInvite: inviteMessage,
  FamilyInvite: familyInviteMessage,
  RedPacketRainInvite: redPacketRainInviteMessage,
  Dynamic: postMessage,
  SendRoom: wordsType({ summary: () => '[传送门]' }),

  SystemMessage: tipMessage,
  IntimateAttention: intimacyMessage,
  RedPacket: redPacketMessage,
  RecallMessage: recalledMessage,
  AIChatTips: aiSuggestionsMessage,
  Welcome: welcomeMessage,
  JoinFamily: familyJoinedMessage,

  SystemNotice: systemNotice,
  FriendNotice: friendNotice,
  PraiseNotice: praiseNotice,
  CommentNotice: commentNotice,

  /** Stands in for a message that cannot be read, and says so. */
  ErrorMessage: wordsType({ isOfficial: true, isUnlisted: true }),
} satisfies Readonly<Record<string, MessageType<any>>>

type Table = typeof messageTypes
export type MessageTypeName = keyof Table
/** The content of a message of each type, once it is read. */
export type ContentOf = { [Name in MessageTypeName]: ReturnType<Table[Name]['read']> }
/** The content that may be sent as a type; for a name that is only known at run time, any content. */
export type ContentToSend<Name extends string> = Name extends MessageTypeName
  ? Parameters<Table[Name]['write']>[0]
  : ContentOf[MessageTypeName] | Json

/** The type of this name; null for a type that only newer versions of the app know. */
export const messageTypeOf = (name: string): MessageType<any> | null =>
  Object.hasOwn(messageTypes, name) ? (messageTypes as Record<string, MessageType<any>>)[name]! : null
