import type { ChatMessage } from '~/im/models/ChatMessage'
import { Asset } from '~/ui/pictures/Asset'
import css from './SendStatusMark.module.css'

interface Props {
  message: ChatMessage
  onResendTap: (message: ChatMessage) => void
}

/**
 * The sign beside the user's own bubble for a message that is on its way, or could not be sent. That mostly happens on a
 * line on which no picture comes either, so the signs are drawn, and their pictures cover them.
 */
export function SendStatusMark({ message, onResendTap }: Props) {
  const status = message.sdkMessage.sentStatus
  if (status === 'sending') return <SendingSpinner />
  if (status !== 'failed') return null
  return (
    <button
      type="button"
      className={css.failed}
      aria-label="发送失败，点击重发"
      onClick={() => onResendTap(message)}
    >
      <b className={css.mark}>!</b>
      <Asset name="assets/images/message/msg_send_failure.png" width={20} height={20} />
    </button>
  )
}

function SendingSpinner() {
  return (
    <span className={css.sending} role="img" aria-label="发送中">
      <Asset name="assets/images/message/msg_loading.png" width={13} height={13} />
    </span>
  )
}
