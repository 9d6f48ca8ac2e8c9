import { parseDecimal, parseInt, parseString } from '~/core/json'
import { ApiError } from '~/net/ApiError'
import { tellFailure } from '~/ui/feedback/errors'
import { insertNotice, notices } from '../prompts/notices'
import type { Chat } from '../state/Chat'

const FEE_WITHOUT_DETAIL = 2

/** Shows what follows from the service's refusal of a message, or says why the message has failed. */
export async function handleSendError(chat: Chat, error: unknown, withNotices: boolean): Promise<void> {
  if (!(error instanceof ApiError)) return tellFailure(error)
  switch (error.code) {
    case 1001:
      showGoldExpendBubble(chat, error)
      if (withNotices) await addFreeQuotaNotice(chat)
      chat.effects.push({ kind: 'rechargeScene', scene: 0 })
      break
    case 1010:
      if (!showGoldExpendBubble(chat, error)) tellFailure(error)
      break
    case 1011:
      chat.effects.push({ kind: 'rechargeScene', scene: parseDecimal(error.message) ?? 0 })
      break
    case 1020:
      chat.effects.push({ kind: 'sendError', error })
      break
    case 2502:
      chat.effects.push({ kind: 'needAiChatPay' })
      break
    default:
      tellFailure(error)
  }
}

function showGoldExpendBubble(chat: Chat, { data }: ApiError): boolean {
  const content = parseString(data?.goldExpendBubbleContent)
  const seconds = parseInt(data?.goldExpendBubbleTime)
  const isShown = content !== '' && seconds > 0
  if (isShown) chat.effects.push({ kind: 'goldExpendBubble', content, seconds })
  return isShown
}

async function addFreeQuotaNotice(chat: Chat): Promise<void> {
  const { detail } = chat.state
  const fee = detail?.msgFee ?? FEE_WITHOUT_DETAIL
  await insertNotice(chat.sender, notices.freeQuotaUsedUp(fee, chat.targetId))
  if (!detail?.user.vip) await insertNotice(chat.sender, notices.vipOffer())
}
