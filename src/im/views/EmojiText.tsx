import { Asset } from '~/ui/pictures/Asset'
import css from './EmojiText.module.css'
import { buildEmojiSpans } from './emojiSpans'

interface Props {
  text: string
  /** The size of the emoji, in pixels. */
  size?: number
  /** Whether the emoji stand alone, with air between them. */
  large?: boolean
}

/** Draws a text; emoji codes in it, such as "[微笑]", become pictures. */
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
