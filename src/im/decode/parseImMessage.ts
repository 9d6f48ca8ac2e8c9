import { type JsonMap, parseJsonMap } from '~/core/json'
import type { RecordType } from '~/core/record'
import { isUploadedFile } from '~/media/upload/objectKey'
import type { ImMessage } from '~/platform/im'
import { log } from '~/platform/log'
import { failTypeOf } from '../localExtra'
import { asText, mapIn } from '../messageTypes/jsonTexts'
import { ChatVoiceBean } from '../messageTypes/mediaMessages'
import { messageTypeOf } from '../messageTypes/messageTypes'
import { amountIn, ChatBusinessInfo, mergeBusinessInfo } from '../models/ChatBusinessInfo'
import { type ChatMessage, DISPLAY, makeChatMessage } from '../models/ChatMessage'
import { type MsgStyle, TotalUserInfo } from '../models/ChatUser'
import { parseSegments } from '../models/parseSegments'
import type { RoomUserChatExtra } from '../models/RoomUserChatExtra'
import { isAiRobotUserId, isMyImUserId } from '../userIds'
import { cardsOf, roomExtraOfText, usersOfRoomExtra } from './carriedUsers'
import { readCustomMessage } from './customMessage'
import { type Decoded, decodeContent } from './decodeContent'
import { isOwnOrOfficial, withoutLinks, withPeerLinks } from './peerLinks'

/**
 * Turns a message of the messaging service into the app's. Never fails: an unreadable message becomes one that says so.
 */
export function parseImMessage(message: ImMessage): ChatMessage {
  const sentByMe = isMyImUserId(message.senderUserId)
  const custom = readCustomMessage(message)
  const extra = custom?.inserted ? null : readExtra(message)
  const { type, content, business } = spokenReply(message, extra) ?? decodeContent(message, custom, sentByMe)
  const carried = custom?.inserted ? besideInserted(custom.inserted) : besideSent(extra)

  const messageType = messageTypeOf(type)
  const place = (message.direction === 'send' && messageType?.ownPlace) || messageType?.place || 'bubble'
  const isTrusted = isOwnOrOfficial(message)
  const fromPeer = messageType?.fromPeer ?? withoutLinks
  const taken = content && !isTrusted ? fromPeer(content) : content
  const whole = taken && messageType?.withLocalExtra ? messageType.withLocalExtra(taken, message) : taken
  const local = parseJsonMap(message.localExtra)
  const { tipsInfo, presentCash, receivedCash, ...more } = mergeBusinessInfo(carried.business, business)
  const tips = tipsInfo && parseSegments(tipsInfo)

  return makeChatMessage({
    type,
    content: whole,
    summary: messageType ? messageType.summary(whole ?? messageType.read({})) : asText(whole),
    displayKind: place === 'bubble' ? (sentByMe ? DISPLAY.own : DISPLAY.peer) : DISPLAY[place],
    failType: message.sentStatus === 'failed' ? failTypeOf(message) : null,
    bubbleStyle: frameOf(carried, isTrusted),
    business: {
      ...more,
      presentCash: amountIn(presentCash),
      receivedCash: amountIn(receivedCash || asText(local?.receivedCash)),
      tipsInfo: tips && !isTrusted ? withPeerLinks(tips) : tips,
    },
    userInfo: cardsOf(carried.users, message),
    sdkMessage: message,
  })
}

/** The parts of a message beside its content. */
interface Carried {
  readonly users: TotalUserInfo
  readonly business: ChatBusinessInfo
  readonly bubbleStyle: MsgStyle | null
}

/**
 * The style of the bubble. Its text colours are readable only on its own picture, and are left out without it. With a
 * picture that the sender has uploaded the words could look like the service's.
 */
function frameOf({ bubbleStyle }: Carried, isTrusted: boolean): MsgStyle | null {
  if (!bubbleStyle?.bg) return null
  return isTrusted || !isUploadedFile(bubbleStyle.bg) ? bubbleStyle : null
}

function readExtra({ extra }: ImMessage): RoomUserChatExtra | null {
  try {
    return roomExtraOfText(extra)
  } catch (error) {
    log.error('解析消息业务 extra 失败: ', error)
    return null
  }
}

function besideSent(extra: RoomUserChatExtra | null): Carried {
  if (!extra) return { users: TotalUserInfo.missing, business: ChatBusinessInfo.missing, bubbleStyle: null }
  const { targetUserObj: target, extraAttribute: attribute, msgId } = extra
  return {
    users: usersOfRoomExtra(extra),
    bubbleStyle: attribute?.chatBubble ?? null,
    business: ChatBusinessInfo.make({
      presentCash: target?.presentCash ?? '',
      receivedCash: target?.receivedCash ?? '',
      expiredText: target?.expiredText ?? '',
      freeChatUp: target?.freeChatUp ?? false,
      systemChat: attribute?.systemChat ?? false,
      simulate: attribute?.simulate ?? false,
      msgId,
      tipsInfo: target?.tipsInfo ?? null,
      quoteInfo: attribute?.quoteInfo ?? null,
    }),
  }
}

function besideInserted({ mUser, business }: JsonMap): Carried {
  const users = readOr(TotalUserInfo, mUser)
  return { users, business: readOr(ChatBusinessInfo, business), bubbleStyle: users.sender.msgStyle }
}

function readOr<T>(type: RecordType<T>, json: unknown): T {
  try {
    return type.read(mapIn(json) ?? {})
  } catch {
    return type.missing
  }
}

/**
 * An AI companion's text that the service can speak, which the length of its voice tells; null for any other message.
 */
function spokenReply({ content, targetId }: ImMessage, extra: RoomUserChatExtra | null): Decoded | null {
  const duration = extra?.extraAttribute?.ttaDuration ?? null
  if (duration === null || content.kind !== 'text' || !isAiRobotUserId(targetId)) return null
  const voice = ChatVoiceBean.make({ duration, content: content.text })
  return { type: 'AIVoiceText', content: voice, business: ChatBusinessInfo.missing }
}
