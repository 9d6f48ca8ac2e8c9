import { isJsonMap, type Json } from '~/core/json'
import type { RecordType } from '~/core/record'
import type { ImMessage } from '~/platform/im'
import { log } from '~/platform/log'
import { ChatBusinessInfo } from '../models/ChatBusinessInfo'
import type { ChatContent } from '../models/ChatMessage'
import { TotalUserInfo } from '../models/ChatUser'
import * as Contents from '../models/contents'
import { parseSegments } from '../models/parseSegments'
import { TplBean } from '../models/TplBean'
import { asJsonText, asText, coerceJsonMap } from './jsonTexts'

/** Sent between users: the content is a JSON text, users and business travel in the message's extra. */
export const PRIVATE_OBJECT_NAME = 's:privateChatCustomMessage'
/** Inserted on this device: the content stands as it is, beside its users and business. */
export const COMMON_OBJECT_NAME = 'Common:Msg'

export interface PrivateCustomContent {
  readonly type: string
  readonly context: string | null
}

export interface CommonMessageContent {
  readonly type: string
  readonly content: ChatContent
  readonly users: TotalUserInfo | null
  readonly business: ChatBusinessInfo | null
}

const contentTypes: Readonly<Record<string, RecordType<any>>> = {
  Pic: Contents.ChatImageBean,
  Audio: Contents.ChatVoiceBean,
  Gift: Contents.ChatGiftBean,
  Expression_Animation: Contents.ExpressionAnimationBean,
  Expression_Image: Contents.SingleInternetMeme,
  MessageInvite: Contents.ChatInviteBean,
  FamilyInvite: Contents.ChatInviteBean,
  RedPacketRainInvite: Contents.RedPackageRainInviteBean,
  PhoneRecord: Contents.ChatCallRecordBean,
  SystemMessage: TplBean,
  RedPacket: Contents.FateMatchBean,
  Dynamic: Contents.MsgDynamicBean,
  AIChatTips: Contents.AIChatTipsBean,
  PraiseNotice: Contents.SingleActionInMessage,
  CommentNotice: Contents.SingleActionInMessage,
  FriendNotice: Contents.FriendNoticeBean,
  SystemNotice: Contents.ChatSystemBean,
  IntimateAttention: Contents.IntimateTouchBean,
  Welcome: Contents.GroupWelcomeBean,
  JoinFamily: Contents.GroupJoinMessageBean,
}

export const ChatContentRegistry = {
  readerFor: (type: string): RecordType<unknown> | null =>
    Object.hasOwn(contentTypes, type) ? (contentTypes[type] ?? null) : null,
}

/** A content as it travels: with the fields of its record alone. */
export function writeContent(type: string, content: ChatContent): ChatContent {
  const record = ChatContentRegistry.readerFor(type)
  return record && isJsonMap(content) ? record.write(content) : content
}

export function parsePrivateCustomMessage({ content }: ImMessage): PrivateCustomContent | null {
  if (content.kind !== 'custom' || content.objectName !== PRIVATE_OBJECT_NAME) return null
  const { type, context } = content.fields
  return {
    type: asText(type),
    context: context === null || context === undefined ? null : asJsonText(context),
  }
}

export function parseCommonMessage({ content }: ImMessage): CommonMessageContent | null {
  if (content.kind !== 'custom' || content.objectName !== COMMON_OBJECT_NAME) return null
  const { type, context, mUser, business } = content.fields
  try {
    return {
      type: asText(type),
      content: readContent(asText(type), context as Json),
      users: readIfFilled(TotalUserInfo, mUser),
      business: readIfFilled(ChatBusinessInfo, business),
    }
  } catch (error) {
    log.error('解析 CommonMessage fields 失败: ', error)
    return null
  }
}

function readContent(type: string, raw: Json): ChatContent {
  const reader = ChatContentRegistry.readerFor(type)
  if (!reader) return raw ?? null
  const map = coerceJsonMap(raw)
  // A text that is no JSON object stays a text; everything else is read, if need be as all defaults.
  if (Object.keys(map).length === 0 && typeof raw === 'string' && raw.trim() !== '') return raw
  const content = reader.read(map)
  return type === 'SystemMessage' ? parseSegments(content as TplBean) : (content as ChatContent)
}

function readIfFilled<T>(type: RecordType<T>, value: unknown): T | null {
  const map = coerceJsonMap(value)
  if (Object.keys(map).length === 0) return null
  try {
    return type.read(map)
  } catch {
    return null
  }
}
