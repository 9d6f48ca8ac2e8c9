import { parseJsonMap } from '~/core/json'
import { isOhos } from '~/platform/current'
import type { ImMessage } from '~/platform/im'
import { log } from '~/platform/log'
import { ChatBusinessInfo, mergeBusinessInfo } from '../models/ChatBusinessInfo'
import { type ChatMessage, DISPLAY, makeChatMessage, resolveDisplayKind } from '../models/ChatMessage'
import { type MsgStyle, TotalUserInfo } from '../models/ChatUser'
import * as Contents from '../models/contents'
import { parseSegments } from '../models/parseSegments'
import type { RoomUserChatExtra } from '../models/RoomUserChatExtra'
import { isAiRobotUserId, isMyImUserId } from '../userIds'
import { isVoiceListened } from '../voiceListened'
import { isTrustedSender, roomExtraOfText, usersOfRoomExtra } from './carriedUsers'
import { parseCommonMessage, parsePrivateCustomMessage } from './customMessages'
import { type Decoded, decodeContent } from './decodeContent'
import { asText } from './jsonTexts'

/** The message as it takes shape: its content first, then what travels beside it and what this device has kept. */
interface Parsed extends Decoded {
  business: ChatBusinessInfo
  users: TotalUserInfo
  bubbleStyle: MsgStyle | null
  failType: string | null
}

/** Turns a message of the messaging service into the app's. Never fails: what cannot be read says so. */
export function parseImMessage(message: ImMessage): ChatMessage {
  const mine = isMyImUserId(message.senderUserId)
  const custom = parsePrivateCustomMessage(message)
  const common = parseCommonMessage(message)

  const decoded = decodeContent(message, mine, custom, common)
  const parsed: Parsed = {
    ...decoded,
    business: decoded.business ?? ChatBusinessInfo.missing,
    users: decoded.users ?? TotalUserInfo.missing,
    bubbleStyle: common?.users?.sender.msgStyle ?? null,
    failType: null,
  }
  if (!common) addExtra(parsed, message)
  addLocalExtra(parsed, message)

  const { type, content, summary, business, users, bubbleStyle, failType } = parsed
  const isVoice = type === 'Audio' || type === 'AIVoiceText'
  if (isOhos() && isVoice && message.direction === 'receive' && isVoiceListened(message.id)) {
    message.receivedStatus = 'listened'
  }
  const side = mine ? DISPLAY.own : DISPLAY.peer
  return makeChatMessage({
    type,
    content,
    summary,
    displayKind: resolveDisplayKind(side, Boolean(custom ?? common), message.direction === 'send', type),
    failType,
    bubbleStyle,
    business: business.tipsInfo ? { ...business, tipsInfo: parseSegments(business.tipsInfo) } : business,
    userInfo: isTrustedSender(users.sender, message) ? users : TotalUserInfo.missing,
    sdkMessage: message,
  })
}

/** Both users, and the service's word on the message. */
function addExtra(parsed: Parsed, { extra: text, content, targetId }: ImMessage): void {
  let extra: RoomUserChatExtra | null
  try {
    extra = roomExtraOfText(text)
  } catch (error) {
    log.error('解析消息业务 extra 失败: ', error)
    return
  }
  if (!extra) return
  const { targetUserObj: target, extraAttribute: attribute, msgId } = extra
  const { presentCash, receivedCash } = parsed.business
  parsed.users = usersOfRoomExtra(extra)
  parsed.bubbleStyle = attribute?.chatBubble ?? null
  parsed.business = mergeBusinessInfo(
    parsed.business,
    ChatBusinessInfo.make({
      presentCash: presentCash || target?.presentCash || '',
      receivedCash: receivedCash || target?.receivedCash || '',
      expiredText: target?.expiredText ?? '',
      freeChatUp: target?.freeChatUp ?? false,
      systemChat: attribute?.systemChat ?? false,
      simulate: attribute?.simulate ?? false,
      msgId,
      tipsInfo: target?.tipsInfo ?? null,
      quoteInfo: attribute?.quoteInfo ?? null,
    }),
  )
  const duration = attribute?.ttaDuration ?? null
  if (duration !== null && content.kind === 'text' && isAiRobotUserId(targetId)) {
    parsed.type = 'AIVoiceText'
    parsed.content = Contents.ChatVoiceBean.make({ duration, content: content.text })
  }
}

/** What this device has kept with the message. */
function addLocalExtra(parsed: Parsed, { localExtra }: ImMessage): void {
  const local = parseJsonMap(localExtra)
  if (!local) return
  const failType = local.MSG_FAIL_TYPE ?? null
  if (failType !== null && typeof failType !== 'string') {
    log('解析消息本地 extra 失败: MSG_FAIL_TYPE')
    return
  }
  parsed.failType = failType
  const receivedCash = parsed.business.receivedCash || asText(local.receivedCash)
  parsed.business = { ...parsed.business, receivedCash }
  if (parsed.type === 'AIVoiceText') {
    const remoteUrl = asText(local.MSG_AI_REMOTE_VOICE)
    parsed.content = { ...(parsed.content as Contents.ChatVoiceBean), remoteUrl }
  }
}
