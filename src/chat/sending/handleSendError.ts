import { parseDecimal, parseInt, parseString } from '~/core/json'
import { ApiError } from '~/net/ApiError'
import { tellFailure } from '~/ui/feedback/errors'
import { showToast } from '~/ui/feedback/toast'
import { insertNotice, notices } from '../prompts/notices'
import type { Chat } from '../state/Chat'
import type { ChatEffect } from '../state/ChatDetailState'

const FEE_WITHOUT_DETAIL = 2

/** Shows what follows from the service's refusal of a message, or says why the message has failed. */
export async function handleSendError(chat: Chat, error: unknown, withNotices: boolean): Promise<void> {
  if (!(error instanceof ApiError)) return tellFailure(error)
  switch (error.code) {
    case 1001:
      showGoldExpendBubble(chat, error)
      if (withNotices) await addFreeQuotaNotice(chat)
      follow(chat, error, { kind: 'rechargeScene', scene: 0 })
      break
    case 1010:
      if (!showGoldExpendBubble(chat, error)) tellFailure(error)
      break
    case 1011:
      follow(chat, error, { kind: 'rechargeScene', scene: parseDecimal(error.sent) ?? 0 })
      break
    case 1020:
      follow(chat, error, { kind: 'sendError', error })
      break
    case 2502:
      follow(chat, error, { kind: 'needAiChatPay' })
      break
    default:
      tellFailure(error)
  }
}

/** Lets the page show what follows. Whoever has left the chat reads why the message has failed. */
function follow(chat: Chat, { reason }: ApiError, effect: ChatEffect): void {
  if (chat.isWatched) chat.effects.push(effect)
  // After "_" the service names what a verification brings.
  else showToast(reason.split('_')[0] || '发送失败了')
}

function showGoldExpendBubble(chat: Chat, { data }: ApiError): boolean {
  const content = parseString(data?.goldExpendBubbleContent)
  const seconds = parseInt(data?.goldExpendBubbleTime)
  const isShown = chat.isWatched && content !== '' && seconds > 0
  if (isShown) chat.effects.push({ kind: 'goldExpendBubble', content, seconds })
  return isShown
}

async function addFreeQuotaNotice(chat: Chat): Promise<void> {
  const { detail } = chat.state
  const fee = detail?.msgFee ?? FEE_WITHOUT_DETAIL
  await insertNotice(chat.sender, notices.freeQuotaUsedUp(fee, chat.targetId))
  if (!detail?.user.vip) await insertNotice(chat.sender, notices.vipOffer())
}
