import type { ChatMessage } from '~/im/models/ChatMessage'
import { EmojiText } from '~/im/views/EmojiText'
import { bubbleTextColor, isEmojiOnly } from './bubbleLook'
import css from './contents.module.css'

/** A text with its emoji. A type of message without a view of its own is shown by its summary. */
export function TextBubble({ message }: { message: ChatMessage }) {
  const { content, summary } = message
  const text = typeof content === 'string' ? content : summary
  const large = isEmojiOnly(message)
  return (
    <p className={css.text} style={{ color: bubbleTextColor(message) }}>
      <EmojiText text={text} size={large ? 46 : 20} large={large} />
    </p>
  )
}
