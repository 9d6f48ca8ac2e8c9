import { Asset } from '~/ui/pictures/Asset'
import css from './EmojiText.module.css'
import { buildEmojiSpans } from './emojiSpans'

interface Props {
  text: string
  /** Of the emoji, in pixels. */
  size?: number
  /** Emoji that stand for themselves, with air between them. */
  large?: boolean
}

/** A text with its emoji codes, such as "[微笑]", as pictures. */
export function EmojiText({ text, size = 20, large = false }: Props) {
  if (!text.includes('[')) return text
  return buildEmojiSpans(text).map((span, index) => {
    if (typeof span === 'string') return span
    const { code, picture } = span
    const emoji = (
      <Asset
        key={index}
        name={picture}
        label={code}
        width={size}
        height={size}
        className={large ? css.large : css.emoji}
        fallback={code}
      />
    )
    return large ? [emoji, ' '] : emoji
  })
}
