import { unawaited } from '~/core/signals'
import { storeFailType } from '~/im/localExtra'
import { isEmptyBusinessInfo } from '~/im/models/ChatBusinessInfo'
import { type ChatMessage, contentOf, type FailType, withStatus } from '~/im/models/ChatMessage'
import { platform } from '~/platform/current'
import { log } from '~/platform/log'
import type { Chat } from '../state/Chat'

/**
 * Marks a message failed, at once for the user and then in the store, with the stage from which a resend
 * goes on: it can be sent again after a restart too.
 */
export async function recordSendFailure(chat: Chat, message: ChatMessage, failType: FailType): Promise<void> {
  const failed = withStatus(message, 'failed')
  const { localId, sdkMessage } = failed
  chat.changeMessage(localId, (shown) => ({ ...shown, status: 'failed', failType, sdkMessage }))
  await keepFailedCopy(chat, failed, failType)
}

/** What the store has of a message from now on, until that is sent. */
export async function keepFailedCopy(chat: Chat, message: ChatMessage, failType: FailType): Promise<void> {
  const { localId, type, content, business, sdkMessage } = message
  const file = contentOf(message, 'Pic', 'Audio')
  if (file && !file.remoteUrl) unawaited(platform.files.keep(file.localUrl), logUnkept)
  if (sdkMessage && sdkMessage.id >= 1) return storeFailType(sdkMessage, failType)
  const copy =
    sdkMessage ?? chat.sender.create(type, content, isEmptyBusinessInfo(business) ? null : business)
  if (copy) await chat.sender.insertFailedCopy(copy, failType, localId)
}

const logUnkept = (error: unknown) => log.error('The file of an unsent message could not be kept', error)
