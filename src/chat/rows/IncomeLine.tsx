import type { ChatMessage } from '~/im/models/ChatMessage'
import { Asset } from '~/ui/pictures/Asset'
import css from './annotations.module.css'
import { incomeLabel } from './incomeLabel'

const icons = {
  redPacket: 'assets/images/message/icon_red_packet_small.png',
  chatUpCard: 'assets/images/message/icon_chat_up_hi.png',
}

/** The line under a message that says what it has earned, or that its price came back. */
export function IncomeLine({ message }: { message: ChatMessage }) {
  const label = incomeLabel(message)
  if (!label) return null
  return (
    <p className={css.income}>
      <span>{label.before}</span>
      <Asset name={icons[label.icon]} width={17} height={15} className={css.incomeIcon} />
      <b className={css.amount}>{label.amount}</b>
      {label.discount && <small className={css.discount}>{label.discount}</small>}
      <span>{label.after}</span>
    </p>
  )
}
