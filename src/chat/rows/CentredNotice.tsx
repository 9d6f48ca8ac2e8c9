import { type ChatMessage, contentOf } from '~/im/models/ChatMessage'
import { TemplateRichTextView } from '~/im/views/TemplateRichTextView'
import { Asset } from '~/ui/pictures/Asset'
import css from './CentredNotice.module.css'
import { noticeText } from './noticeText'

interface Props {
  message: ChatMessage
  onTipsTap: (touchType: string, touchValue: string) => void
}

/** A line of the service or of the app in the middle of the chat. */
export function CentredNotice({ message, onTipsTap }: Props) {
  if (message.type === 'SystemMessage') {
    const template = contentOf(message, 'SystemMessage')
    if (!template?.textTpl.trim()) return null
    return (
      <div className={css.notice}>
        <TemplateRichTextView template={template} color="var(--white-85)" fontSize={12} onLink={onTipsTap} />
      </div>
    )
  }
  const text = noticeText(message)
  if (!text) return null
  return (
    <div className={css.notice}>
      {message.type === 'MessageInvite' && (
        <Asset
          name="assets/images/message/icon_msg_invite_mine.png"
          width={14}
          height={14}
          className={css.icon}
        />
      )}
      {text}
    </div>
  )
}
