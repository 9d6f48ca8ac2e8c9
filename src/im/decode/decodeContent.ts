import { parseJsonMap } from '~/core/json'
import type { ImMessage } from '~/platform/im'
import { log } from '~/platform/log'
import { isAnimationStarted, pictureSizeOf } from '../localExtra'
import { ChatBusinessInfo } from '../models/ChatBusinessInfo'
import type { ChatContent } from '../models/ChatMessage'
import type { TotalUserInfo } from '../models/ChatUser'
import * as Contents from '../models/contents'
import { decodeSystemMessageContent } from '../models/parseSegments'
import { TplBean } from '../models/TplBean'
import { myUserId } from '../userIds'
import { fromCommandText } from './commands'
import type { CommonMessageContent, PrivateCustomContent } from './customMessages'
import { asText, firstNonEmptyText, firstTextOf } from './jsonTexts'
import { callTypeLabel, commonContentSummary, systemNoticeTitle } from './summaries'

const UNSUPPORTED = '[暂不支持的消息]'
const UNKNOWN = '[未知消息]'

/** What the content of a message says. */
export interface Decoded {
  type: string
  content: ChatContent
  summary: string
  business?: ChatBusinessInfo | null
  users?: TotalUserInfo | null
}

const unreadable = (text: string): Decoded => ({ type: 'ErrorMessage', content: text, summary: text })

/** Never fails: what cannot be read says so. */
export function decodeContent(...given: Parameters<typeof decode>): Decoded {
  try {
    return decode(...given)
  } catch (error) {
    log.error('消息内容解析失败: ', error)
    return unreadable(UNSUPPORTED)
  }
}

function decode(
  message: ImMessage,
  mine: boolean,
  custom: PrivateCustomContent | null,
  common: CommonMessageContent | null,
): Decoded {
  const { content } = message
  if (content.kind === 'image') {
    const { localPath, remoteUrl, thumbnail } = content
    const [width, height] = pictureSizeOf(message)
    const image = { localUrl: localPath, remoteUrl, thumbnailUrl: thumbnail, width, height }
    return { type: 'Pic', content: Contents.ChatImageBean.make(image), summary: '[图片]' }
  }
  if (content.kind === 'voice') {
    const { localPath, remoteUrl, duration } = content
    const voice = Contents.ChatVoiceBean.make({ localUrl: localPath, remoteUrl, duration })
    return { type: 'Audio', content: voice, summary: '[语音]' }
  }
  if (content.kind === 'text') return decodeText(message.targetId, asText(content.text))
  if (custom?.type === 'Expression_Animation') {
    const animation = Contents.fromJsonText(Contents.ExpressionAnimationBean, custom.context)
    const played = isAnimationStarted(message.localExtra)
    return { type: custom.type, content: { ...animation, played }, summary: animation.name }
  }
  if (custom) return decodePrivate(custom, mine)
  if (common) {
    const { type, users, business } = common
    return {
      type,
      content: common.content,
      users,
      business,
      summary: commonContentSummary(type, common.content),
    }
  }
  if (content.kind === 'custom') {
    log(`未识别的RCIMIWNativeCustomMessage=${content.objectName}, fields=${Object.keys(content.fields)}`)
  }
  return unreadable(content.kind === 'command' ? UNSUPPORTED : UNKNOWN)
}

/** The service's notices are text messages in conversations of their own. */
function decodeText(targetId: string, text: string): Decoded {
  switch (targetId) {
    case 'systemNoticeSender': {
      const notice = fromCommandText(Contents.ChatSystemBean, text)
      return { type: 'SystemNotice', content: notice, summary: systemNoticeTitle(notice) }
    }
    case 'friendNoticeSender':
      return {
        type: 'FriendNotice',
        content: fromCommandText(Contents.FriendNoticeBean, text),
        summary: '[好友通知]',
      }
    case 'praiseNoticeSender':
    case 'commentNoticeSender': {
      const praise = targetId === 'praiseNoticeSender'
      return {
        type: praise ? 'PraiseNotice' : 'CommentNotice',
        content: fromCommandText(Contents.SingleActionInMessage, text),
        summary: praise ? '[点赞通知]' : '[评论通知]',
      }
    }
    default: {
      const shown = text.trim() ? text : '*???*'
      return { type: 'Text', content: shown, summary: shown }
    }
  }
}

function decodePrivate({ type, context }: PrivateCustomContent, mine: boolean): Decoded {
  const read = <T extends ChatContent>(record: { read(json: unknown): T }) =>
    record.read(parseJsonMap(context) ?? {})
  switch (type) {
    case 'MessageInvite':
    case 'FamilyInvite':
      return {
        type,
        content: read(Contents.ChatInviteBean),
        summary: type === 'MessageInvite' ? '[邀请]' : '[家族邀请]',
      }
    case 'RedPacketRainInvite':
      return { type, content: read(Contents.RedPackageRainInviteBean), summary: '[红包雨邀请]' }
    case 'Welcome':
    case 'JoinFamily': {
      const map = parseJsonMap(context)
      const text = firstTextOf(map)
      const friendId = asText(map?.friendId)
      const forOther = type === 'Welcome' && friendId !== '' && friendId !== String(myUserId())
      return { type: mine || forOther ? 'Text' : type, content: text, summary: text }
    }
    case 'Gift':
      return decodeGift(context)
    case 'Expression_Image':
      return { type, content: read(Contents.SingleInternetMeme), summary: '[动画表情]' }
    case 'IntimateAttention': {
      const content = read(Contents.IntimateTouchBean)
      return { type, content, summary: content.content }
    }
    case 'RedPacket':
      return { type, content: read(Contents.FateMatchBean), summary: '[红包提醒]' }
    case 'SystemMessage':
      return { type, content: decodeSystemMessageContent(context) ?? UNSUPPORTED, summary: '[系统消息]' }
    case 'PhoneRecord': {
      const content = read(Contents.ChatCallRecordBean)
      const { presentCash } = content
      const business = presentCash ? ChatBusinessInfo.make({ presentCash }) : null
      return { type, content, business, summary: callTypeLabel(content.callType) }
    }
    case 'Dynamic':
      return { type, content: read(Contents.MsgDynamicBean), summary: '[动态]' }
    case 'AIChatTips': {
      const map = parseJsonMap(context)
      const content = map ? Contents.AIChatTipsBean.read(map) : UNSUPPORTED
      return { type, content, summary: '[AI回复建议]' }
    }
    default: {
      const text = firstNonEmptyText([firstTextOf(parseJsonMap(context)), context ?? ''], '你收到一条新消息')
      return { type: type || 'ErrorMessage', content: text, summary: text }
    }
  }
}

/** A gift comes as the result of its sending, or as an item of the catalogue. */
function decodeGift(context: string | null): Decoded {
  const map = parseJsonMap(context)
  const gift = { type: 'Gift', summary: '[赠送礼物]' }
  if (!map) return { ...gift, content: UNSUPPORTED }
  if (context?.includes('countItemList')) {
    const { chatGiftId, giftName, pic, giftCount, beans, prodType, specialParams } =
      Contents.LiveGiftDto.read(map)
    const content = { giftId: chatGiftId, giftName, giftPic: pic, count: giftCount, price: beans }
    return { ...gift, content: Contents.ChatGiftBean.make({ ...content, prodType, specialParams }) }
  }
  const { giftInfo, form, consumeBeans, specialParams } = Contents.SendGiftResult.read(map)
  const tipsInfo = map.tipsInfo ? TplBean.read(map.tipsInfo) : null
  return {
    ...gift,
    business: tipsInfo && ChatBusinessInfo.make({ tipsInfo }),
    content: Contents.ChatGiftBean.make({
      giftId: form?.chatGiftId ?? 0,
      giftName: giftInfo?.giftName ?? '',
      giftPic: giftInfo?.giftPic ?? '',
      count: giftInfo?.count ?? 1,
      price: consumeBeans,
      prodType: form?.prodType ?? '',
      specialParams,
    }),
  }
}
