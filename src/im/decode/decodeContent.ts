import { isJsonMap, type Json } from '~/core/json'
import type { ImMessage } from '~/platform/im'
import { log } from '~/platform/log'
import { firstNonEmptyText, firstTextOf, mapIn } from '../messageTypes/jsonTexts'
import { type MessageTypeName, messageTypeOf, messageTypes } from '../messageTypes/messageTypes'
import { ChatBusinessInfo } from '../models/ChatBusinessInfo'
import type { ChatContent } from '../models/ChatMessage'
import { isNoticeConversation, noticeTypeOf } from '../serviceAccounts'
import type { CustomMessage } from './customMessage'
import { noticeContext } from './notices'
import { readOthersContent } from './othersJson'

/** A message's type and content. */
export interface Decoded {
  readonly type: string
  readonly content: ChatContent
  /** Amounts and tips in the content itself; usually they travel beside it. */
  readonly business: ChatBusinessInfo
}

const decoded = (type: string, content: ChatContent, business = ChatBusinessInfo.missing): Decoded => ({
  type,
  content,
  business,
})

/** Reads a message's content. Never fails: an unreadable message becomes one that says so. */
export function decodeContent(message: ImMessage, custom: CustomMessage | null, sentByMe: boolean): Decoded {
  try {
    return custom ? decodeCustom(custom, sentByMe) : decodeBuiltIn(message)
  } catch (error) {
    log.error('消息内容解析失败: ', error)
    return decoded('ErrorMessage', '[暂不支持的消息]')
  }
}

function decodeCustom({ type, content: json }: CustomMessage, sentByMe: boolean): Decoded {
  const messageType = messageTypeOf(type)
  if (!messageType) return decoded(type || 'ErrorMessage', wordsOf(json))
  const map = mapIn(json) ?? {}
  return decoded(
    messageType.isPlainText?.(map, sentByMe) ? 'Text' : type,
    messageType.read(json),
    ChatBusinessInfo.make(messageType.business?.(map)),
  )
}

/** The words in a message whose type only newer versions of the app know; "" when there are none. */
function wordsOf(json: Json): string {
  const words = isJsonMap(json) ? firstTextOf(json) : typeof json === 'string' ? json : ''
  return firstNonEmptyText([words], '你收到一条新消息')
}

const builtInTypes = (Object.keys(messageTypes) as MessageTypeName[]).flatMap((type) => {
  const fromIm = messageTypeOf(type)?.fromIm
  return fromIm ? [{ type, fromIm }] : []
})

/** Reads texts, pictures and voices, for which the messaging service has its own kinds. */
function decodeBuiltIn({ content, targetId }: ImMessage): Decoded {
  if (content.kind === 'text' && isNoticeConversation(targetId)) {
    const type = noticeTypeOf(targetId)
    const context = noticeContext(content.text)
    return decoded(type, context && messageTypes[type].read(context))
  }
  const harmless = readOthersContent(content)
  for (const { type, fromIm } of builtInTypes) {
    const known = fromIm(harmless)
    if (known !== null) return decoded(type, known)
  }
  if (content.kind === 'custom') {
    log(`未识别的RCIMIWNativeCustomMessage=${content.objectName}, fields=${Object.keys(content.fields)}`)
  }
  return decoded('ErrorMessage', content.kind === 'command' ? '[暂不支持的消息]' : '[未知消息]')
}
