import { imStatus } from '~/core/imStatus'
import type { ChatImageBean, ChatVoiceBean } from '~/im/messageTypes/mediaMessages'
import { ChatBusinessInfo } from '~/im/models/ChatBusinessInfo'
import type { ChatMessage, FailType } from '~/im/models/ChatMessage'
import { SEND_TIMED_OUT } from '~/im/send/ImMessageSender'
import { ObjectStorageUploader } from '~/media/upload/ObjectStorageUploader'
import { IM_OK } from '~/platform/im'
import { log } from '~/platform/log'
import { showToast } from '~/ui/feedback/toast'
import type { SendMsgBean } from '../models/SendMsgBean'
import type { Chat } from '../state/Chat'
import { handleSendError } from './handleSendError'
import { keepFailedCopy, recordSendFailure } from './recordSendFailure'
import { sendKinds } from './sendKinds'

export interface Delivery {
  /** The first stage to run: UPLOAD, then WEB (the service's check), then IM. */
  readonly from: FailType
  /** The quick reply that a text came from. */
  readonly replyId?: number
  /** The message has failed before. */
  readonly again?: boolean
}

/** A message that takes longer is kept in the store: the app can be gone before the service has answered. */
const SLOW_MS = 1000

/**
 * Takes a message that stands in the chat to the peer, stage by stage. The stage that fails is noted on the
 * message, and sending it again goes on from there: what has been paid for is not paid for twice.
 */
export async function deliver(chat: Chat, given: ChatMessage, delivery: Delivery): Promise<void> {
  if (delivery.from === 'IM') return sendToPeer(chat, given)
  const slow = setTimeout(() => void keepFailedCopy(chat, given, 'WEB'), SLOW_MS)
  const accepted = await accept(chat, given, delivery).finally(() => clearTimeout(slow))
  if (!accepted) return
  const { message, consent } = accepted
  if (isAiCheck(chat, message)) await keepAiMessage(chat, message, consent)
  else if (consent?.resultCode === 'Only' && message.type === 'Text') await keepLocally(chat, message)
  else await sendToPeer(chat, message)
}

/** An AI companion has the message with the check: nothing is sent after it. */
const isAiCheck = (chat: Chat, { type }: ChatMessage) =>
  chat.isAiTarget && sendKinds[type]?.aiCheck !== undefined

/** Uploads the file and asks the service; none when either has failed. */
async function accept(
  chat: Chat,
  given: ChatMessage,
  { from, replyId, again }: Delivery,
): Promise<{ message: ChatMessage; consent: SendMsgBean | null } | null> {
  const { signal } = chat
  const kind = sendKinds[given.type]
  let message = given
  const change = (fields: Partial<ChatMessage>) => {
    message = { ...message, ...fields }
    chat.changeMessage(message.localId, (shown) => ({ ...shown, ...fields }))
  }
  const fail = async (failType: FailType) => {
    await recordSendFailure(chat, message, failType)
    return null
  }

  if (kind?.hasFile && from === 'UPLOAD') {
    const file = message.content as ChatImageBean | ChatVoiceBean
    const remoteUrl = await new ObjectStorageUploader().uploadFile(file.localUrl, 'user/message')
    signal.throwIfAborted()
    if (!remoteUrl) return fail('UPLOAD')
    change({ content: { ...file, remoteUrl } })
  }

  const check = isAiCheck(chat, message) ? kind?.aiCheck : kind?.check
  let consent: SendMsgBean | null = null
  if (check) {
    try {
      consent = await check.ask(chat.targetIdNumber, message, { signal }, replyId)
    } catch (error) {
      signal.throwIfAborted()
      log.error(check.refused, error)
      const withNotices = check.reactions === 'all' && !again
      if (check.reactions !== 'none') await handleSendError(chat, error, withNotices)
      signal.throwIfAborted()
      return fail('WEB')
    }
  }
  signal.throwIfAborted()
  change({
    business: businessInfoFromSendResult(consent, message),
    ...(message.type === 'Text' && consent?.newContent && { content: consent.newContent }),
    // What the store has of it is the copy of a failure.
    sdkMessage: null,
  })
  return { message, consent }
}

/** What the service says of the message, and the post that it quotes. */
export function businessInfoFromSendResult(
  result: SendMsgBean | null,
  { business: { quoteInfo } }: Pick<ChatMessage, 'business'>,
): ChatBusinessInfo {
  if (!result) return ChatBusinessInfo.make({ quoteInfo })
  const { presentCash, receivedCash, expiredText, msgId, tipsInfo } = result
  return ChatBusinessInfo.make({ presentCash, receivedCash, expiredText, msgId, tipsInfo, quoteInfo })
}

/** The companion has the message; the store keeps what was said, of a voice message its words. */
async function keepAiMessage(chat: Chat, message: ChatMessage, consent: SendMsgBean | null): Promise<void> {
  const { localId, business } = message
  let { type, content } = message
  if (type === 'Audio') {
    type = 'Text'
    content = consent?.audioText || '[语音消息]'
  } else chat.removeAiChatTips()
  const kept = await chat.sender.insertSimulatedMessage(type, content, { business, localId })
  if (!kept) showAsSent(chat, { ...message, type, content })
}

async function keepLocally(chat: Chat, message: ChatMessage): Promise<void> {
  const copy = chat.sender.create(message.type, message.content, message.business)
  const kept = copy && (await chat.sender.insertLocalOnly(copy, message.localId))
  if (!kept) showAsSent(chat, message)
}

/** Accepted and paid for, but not in the store. Called failed, it would be paid for again. */
function showAsSent(chat: Chat, message: ChatMessage): void {
  if (chat.signal.aborted) return
  log.error(`已接受的消息未能存入本地: type=${message.type}`)
  const { type, content } = message
  chat.changeMessage(message.localId, (shown) => ({
    ...shown,
    type,
    content,
    status: 'sent',
    failType: null,
  }))
}

async function sendToPeer(chat: Chat, message: ChatMessage): Promise<void> {
  const { type, content, business, localId } = message
  const sdkMessage = message.sdkMessage ?? chat.sender.create(type, content, business)
  const outcome = sdkMessage && (await chat.sender.send(sdkMessage, localId))
  chat.signal.throwIfAborted()
  if (outcome?.code === IM_OK) return
  if (outcome) log(`消息发送失败: code=${outcome.code}`)
  else log(`消息创建失败: mUUID=${localId}`)
  showToast(failureText(outcome?.code))
  await recordSendFailure(chat, { ...message, sdkMessage: outcome?.message?.sdkMessage ?? null }, 'IM')
}

const SLOW_NETWORK = [30003, 31000, SEND_TIMED_OUT]

export function failureText(code: number | undefined): string {
  if (imStatus.state !== 'connected') return '当前连接不可用，请检查网络设置~'
  return SLOW_NETWORK.includes(code ?? 0) ? '网络不稳定，发送超时~' : '发送失败了'
}
