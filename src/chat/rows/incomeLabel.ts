import { serviceNow } from '~/core/serviceClock'
import { type ChatMessage, contentOf } from '~/im/models/ChatMessage'
import { isOwn } from './bubbleLook'

const DAY_MS = 86_400_000

/** The words for what a message has earned, cost or given back, around a small picture. */
export interface IncomeLabel {
  readonly icon: 'redPacket' | 'chatUpCard'
  readonly before: string
  /** The amount, which is shown in red. */
  readonly amount: string
  /** The discount, which is shown small and in red. */
  readonly discount: string
  readonly after: string
}

const label = (amount: string, rest: Partial<IncomeLabel> = {}): IncomeLabel => ({
  icon: 'redPacket',
  before: '',
  amount,
  discount: '',
  after: '',
  ...rest,
})

export function incomeLabel(message: ChatMessage, now = serviceNow()): IncomeLabel | null {
  if (message.type === 'PhoneRecord') {
    const record = contentOf(message, 'PhoneRecord')
    if (!record?.presentCash) return null
    const discount = record.discountName && ` (${record.discountName})`
    return label(` +${record.presentCash}元`, { discount })
  }

  const { receivedCash, presentCash, freeChatUp, expiredText } = message.business
  if (isOwn(message) && receivedCash) return label(`+${receivedCash}元`)
  const text = freeChatUp ? '搭讪卡' : presentCash
  if (!text) return null
  const icon = freeChatUp ? 'chatUpCard' : 'redPacket'
  if (!isOwn(message)) return label(freeChatUp ? ` ${text}` : ` +${text}元`, { icon })

  // Only for a paid message a price can come back.
  const isPaid = freeChatUp || Number(presentCash) > 0
  if (!isPaid || message.type === 'Gift' || !isReplyOverdue(message, now)) return null
  return label(` ${text}元`, { icon, before: '超过24小时未回复，', after: `已${expiredText || '退回'}` })
}

/** Whether the peer has not answered the user's message within a day. */
function isReplyOverdue({ peerReplyDelayMs, sdkMessage }: ChatMessage, now = serviceNow()): boolean {
  if (peerReplyDelayMs !== 0) return peerReplyDelayMs > DAY_MS
  return Boolean(sdkMessage.sentTime) && now - sdkMessage.sentTime > DAY_MS
}
