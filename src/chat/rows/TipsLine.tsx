import type { ChatMessage } from '~/im/models/ChatMessage'
import { TemplateRichTextView } from '~/im/views/TemplateRichTextView'
import css from './annotations.module.css'

interface Props {
  message: ChatMessage
  onTipsTap: (touchType: string, touchValue: string) => void
}

/** The service's words about a message. */
export function TipsLine({ message, onTipsTap }: Props) {
  const { tipsInfo } = message.business
  if (!tipsInfo || !isShownTo(tipsInfo.showType, message.sdkMessage.direction === 'send')) return null
  return (
    <div className={css.tips}>
      <TemplateRichTextView template={tipsInfo} color="var(--white-85)" fontSize={12} onLink={onTipsTap} />
    </div>
  )
}

function isShownTo(showType: string, sent: boolean): boolean {
  return showType === 'Both' || showType === (sent ? 'Sender' : 'Receiver')
}
