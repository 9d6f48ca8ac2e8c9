import { contentOf } from '~/im/models/ChatMessage'
import { TemplateRichTextView } from '~/im/views/TemplateRichTextView'
import type { MessageViewProps } from './MessageActions'

// These views are lines in the middle of the chat. A line without words is not shown at all.

/** A line with a tip and its links. */
export function TipLine({ message, actions }: MessageViewProps) {
  const template = contentOf(message, 'SystemMessage')
  if (!template?.textTpl.trim()) return null
  return (
    <TemplateRichTextView
      template={template}
      color="var(--white-85)"
      fontSize={12}
      onLink={actions.onTipsTap}
    />
  )
}

/** A line of plain words. */
export function WordsLine({ message }: MessageViewProps) {
  const { content } = message
  if (typeof content === 'string') return content
  return contentOf(message, 'IntimateAttention', 'RedPacket')?.content.trim()
}
