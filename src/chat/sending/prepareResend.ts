import { markAnimationStarted } from '~/im/localExtra'
import { type ChatMessage, contentOf, type FailType, withStatus } from '~/im/models/ChatMessage'
import { drawMagicEmojiResult } from './magicEmoji'
import { sendKinds } from './sendKinds'

/** A failed message as it sets out again, and the stage from which it does. */
export function prepareResend(
  failed: ChatMessage,
  isAiTarget: boolean,
): { message: ChatMessage; from: FailType } {
  const from = resumeAt(failed, isAiTarget)
  const message = { ...withStatus(failed, 'sending'), failType: null }
  const emoji = contentOf(message, 'Expression_Animation')
  if (!emoji) return { message, from }
  if (message.sdkMessage) void markAnimationStarted(message.sdkMessage, false)
  // Nobody has seen the refused throw: it is thrown anew.
  const result = from === 'WEB' ? drawMagicEmojiResult(emoji.name) : emoji.result
  return { message: { ...message, content: { ...emoji, result, played: false } }, from }
}

function resumeAt(message: ChatMessage, isAiTarget: boolean): FailType {
  const kind = sendKinds[message.type]
  const file = contentOf(message, 'Pic', 'Audio')
  const isUploaded = !kind?.hasFile || Boolean(file?.remoteUrl)
  // An AI companion gets messages with the check alone.
  const isUnchecked =
    message.failType === 'UPLOAD' || message.failType === 'WEB' || (isAiTarget && kind?.aiCheck)
  if (!isUnchecked) return 'IM'
  return isUploaded && message.failType !== 'UPLOAD' ? 'WEB' : 'UPLOAD'
}
