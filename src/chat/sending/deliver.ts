import { buildSettings } from '~/core/buildSettings'
import { imStatus } from '~/core/imStatus'
import { unawaited, withLimit } from '~/core/signals'
import { changeMessage } from '~/im/changeMessage'
import { NOT_CONNECTED } from '~/im/connection/IMManager'
import { unsentMark } from '~/im/localExtra'
import { ChatBusinessInfo } from '~/im/models/ChatBusinessInfo'
import type { ChatMessage, FailType } from '~/im/models/ChatMessage'
import { NOT_OPEN } from '~/im/send/ImMessageSender'
import { type Turn, takeTurn } from '~/im/send/takeTurn'
import { forgetFile } from '~/media/forgetFile'
import { ObjectStorageUploader } from '~/media/upload/ObjectStorageUploader'
import { ApiError } from '~/net/ApiError'
import { platform } from '~/platform/current'
import { IM_OK, IM_PEER_BLOCKED } from '~/platform/im'
import { log } from '~/platform/log'
import { tellFailure } from '~/ui/feedback/errors'
import { showToast } from '~/ui/feedback/toast'
import { layers } from '~/ui/layers'
import type { SendMsgBean } from '../models/SendMsgBean'
import type { Chat } from '../state/Chat'
import { handleSendError } from './handleSendError'
import { type Consent, sendKindOf } from './sendKinds'
import { surely } from './surely'

/**
 * The longest time for a check that may be repeated, and for new tries. After them the message has failed, since later ones
 * wait for it.
 */
const CHECK_MS = 15_000

export interface Delivery {
  /**
   * Resolves when the device has the message, or can't store it. No message is paid for before: the app may end at any
   * moment.
   */
  readonly stored?: Promise<unknown>
  /** The id of the quick reply from which the text came. */
  readonly replyId?: number
  /** The step that a failed message still needs, when it is sent again. */
  readonly again?: FailType
}

/**
 * Uploads the file of a message, asks the service whether it may be sent and pays for it, and sends it. The message's
 * row says what has been done: a failed message goes on from there, even after a restart, and nobody pays twice.
 * Several messages are checked at the same time, but they leave in the order of their taps.
 */
export async function deliver(chat: Chat, message: ChatMessage, delivery: Delivery): Promise<void> {
  const turn = takeTurn(chat.targetId)
  try {
    const ready = delivery.again === 'IM' ? message : await prepare(chat, message, delivery, turn)
    chat.correctTimes()
    if (!ready) return
    await turn.starts
    chat.signal.throwIfAborted()
    const answer = chat.sender.send(ready.sdkMessage)
    turn.end()
    tellOfFailure(await answer)
  } finally {
    turn.end()
  }
}

/**
 * Uploads and checks a message. Gives it as it has to be sent; null after a failure, or when nothing is left to be
 * sent.
 */
async function prepare(
  chat: Chat,
  given: ChatMessage,
  { stored, replyId, again }: Delivery,
  turn: Turn,
): Promise<ChatMessage | null> {
  const { here } = layers
  const [message] = await Promise.all([withFileUploaded(chat, given), stored])
  if (!message) return null
  chat.signal.throwIfAborted()
  const kind = sendKindOf(message.type)
  // An AI companion gets the message with the check itself, so the check waits for the message's turn.
  const aiCheck = chat.isAiTarget ? kind?.aiCheck : undefined
  if (aiCheck) await turn.starts
  const check = aiCheck ?? kind?.check
  const ask = async (signal: AbortSignal) =>
    check ? check.ask(chat.targetIdNumber, message, { signal }, replyId) : null
  let consent: Consent | null = null
  try {
    // The coins may be taken although the answer was lost. A service that takes them for each try is asked once, and has
    // as much time as any request.
    consent = await (buildSettings.chargesOnce
      ? surely(() => withLimit(CHECK_MS, chat.signal, ask), CHECK_MS, chat.signal)
      : ask(chat.signal))
  } catch (error) {
    chat.signal.throwIfAborted()
    log.error(check?.refused ?? '', error)
    fail(message, 'WEB')
    turn.end()
    if (error instanceof DOMException) showToast(TIMED_OUT)
    else if (check?.tell) check.tell(error, here)
    else if (check?.reactions === 'none') tellFailure(error)
    else await handleSendError(chat, error, check?.reactions === 'all' && !again)
    return null
  }
  chat.signal.throwIfAborted()
  const accepted = changeMessage(message, {
    extra: chat.sender.extra(businessInfoFromSendResult(consent, message)),
    ...(message.type === 'Text' && consent?.newContent && { content: textContent(consent.newContent) }),
    localExtra: unsentMark('IM'),
    ...consent?.change?.(chat.sender),
  })
  if (aiCheck) keepAsSaid(chat, accepted, consent)
  else if (consent?.resultCode === 'Only' && message.type === 'Text') changeMessage(accepted, SENT)
  else return accepted
  return null
}

const SENT = { sentStatus: 'sent', localExtra: unsentMark(null) } as const
const textContent = (text: string) => ({ kind: 'text', text }) as const

function fail(message: ChatMessage, needs: FailType): void {
  changeMessage(message, { sentStatus: 'failed', localExtra: unsentMark(needs) })
}

async function withFileUploaded(chat: Chat, message: ChatMessage): Promise<ChatMessage | null> {
  const { content } = message.sdkMessage
  if ((content.kind !== 'image' && content.kind !== 'voice') || content.remoteUrl) return message
  const upload = () => new ObjectStorageUploader().uploadFiles([content.localPath], 'user/message')
  let failure: unknown
  const [remoteUrl] = await surely(upload, CHECK_MS, chat.signal).catch((error) => {
    failure = error
    return []
  })
  chat.signal.throwIfAborted()
  if (remoteUrl) {
    const change = { content: { ...content, remoteUrl }, localExtra: unsentMark('WEB') }
    // Until the store knows the address, the next start would need the file.
    return changeMessage(message, change, () => dropFile(chat, content.localPath))
  }
  fail(message, 'UPLOAD')
  const isGone = (await platform.files.read(content.localPath)) === null
  if (isGone) showToast(content.kind === 'image' ? '原图已失效，请重新选择' : '录音已失效，请重新录制')
  // The message has a mark, but whoever has left the chat doesn't see it.
  else if (failure instanceof ApiError || !chat.isWatched) tellFailure(failure, '发送失败了')
  return null
}

/**
 * Gives up the file of a picture that was uploaded. Until the chat is closed it still shows this file: the service's
 * copy would load before the user's eyes.
 */
function dropFile(chat: Chat, path: string): void {
  unawaited(platform.files.release(path), (error) => log.error('A kept file stays', error))
  chat.signal.addEventListener('abort', () => forgetFile(path), { once: true })
}

/** The service's details for the message, and the post that it quotes. */
function businessInfoFromSendResult(
  result: SendMsgBean | null,
  { business: { quoteInfo } }: ChatMessage,
): ChatBusinessInfo {
  if (!result) return ChatBusinessInfo.make({ quoteInfo })
  const { presentCash, receivedCash, expiredText, msgId, tipsInfo } = result
  return ChatBusinessInfo.make({ presentCash, receivedCash, expiredText, msgId, tipsInfo, quoteInfo })
}

/** Marks a message as sent that an AI companion has got with the check. A voice is replaced by its words. */
function keepAsSaid(chat: Chat, message: ChatMessage, consent: SendMsgBean | null): void {
  if (message.type === 'Audio') {
    changeMessage(message, { ...SENT, content: textContent(consent?.audioText || '[语音消息]') })
    return
  }
  chat.removeAiChatTips(message)
  changeMessage(message, SENT)
}

const SLOW_NETWORK = [30003, 31000]
const TIMED_OUT = '网络不稳定，发送超时~'

/** Tells the user why a message has failed; the message itself shows only that it has. */
function tellOfFailure(code: number): void {
  if (code === IM_OK || code === NOT_OPEN) return
  log(`消息发送失败: code=${code}`)
  showToast(failureText(code))
}

export function failureText(code: number): string {
  if (code === IM_PEER_BLOCKED) return '你已拉黑对方，取消拉黑后才能发消息'
  if (imStatus.state !== 'connected') return NOT_CONNECTED
  return SLOW_NETWORK.includes(code) ? TIMED_OUT : '发送失败了'
}
