import type { ChatMessage } from '~/im/models/ChatMessage'
import { Asset } from '~/ui/pictures/Asset'
import css from './annotations.module.css'
import { incomeLabel } from './incomeLabel'

const icons = {
  redPacket: 'assets/images/message/icon_red_packet_small.png',
  chatUpCard: 'assets/images/message/icon_chat_up_hi.png',
}

interface Props {
  message: ChatMessage
  onTipsTap: (touchType: string, touchValue: string) => void
}

/**
 * The line under a message that says what it has earned, or that its price came back. A tap tells what the two pay each
 * other, and when an answer earns something.
 */
export function IncomeLine({ message, onTipsTap }: Props) {
  const label = incomeLabel(message)
  if (!label) return null
  return (
    <button
      type="button"
      className={css.income}
      onClick={() => onTipsTap('ChargeRelation', message.sdkMessage.targetId)}
    >
      <span>{label.before}</span>
      <Asset name={icons[label.icon]} width={17} height={15} className={css.incomeIcon} />
      <b className={css.amount}>{label.amount}</b>
      {label.discount && <small className={css.discount}>{label.discount}</small>}
      <span>{label.after}</span>
    </button>
  )
}
