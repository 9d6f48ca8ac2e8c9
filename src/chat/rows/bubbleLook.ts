import { type ChatMessage, DISPLAY } from '~/im/models/ChatMessage'
import { isEmojiOnlyText } from '~/im/views/emojiSpans'
import { parseHexColor } from '~/ui/helpers/colors'

export const isOwn = ({ displayKind }: ChatMessage): boolean => displayKind === DISPLAY.own

/** The colour in a bubble style, with "#", "0x" or neither in front; null when it cannot be read. */
export function parseStyleColor(text: string | null | undefined): string | null {
  const digits = (text ?? '').trim().replace(/^(#|0x)/i, '')
  return digits.startsWith('#') ? null : parseHexColor(digits)
}

const withAlpha = (color: string, alpha: number) =>
  color.slice(0, 7) +
  Math.round(alpha * 255)
    .toString(16)
    .padStart(2, '0')

export function bubbleTextColor(message: ChatMessage): string {
  return parseStyleColor(message.bubbleStyle?.textColor) ?? (isOwn(message) ? '#ffffff' : '#333333')
}

/** Whether the icon in a bubble is the white one, as its style says, or otherwise its side. */
export const hasWhiteIcon = (message: ChatMessage): boolean =>
  (message.bubbleStyle?.iconType || (isOwn(message) ? 'White' : 'Black')) === 'White'

/** The colour for less important words in a bubble. */
export function bubbleSecondaryColor(message: ChatMessage): string {
  const color = parseStyleColor(message.bubbleStyle?.textColor)
  if (color) return withAlpha(color, isOwn(message) ? 0.72 : 0.82)
  return isOwn(message) ? withAlpha('#ffffff', 0.7) : '#666666'
}

/** The colour for the words that an AI companion has spoken. */
export const bubbleSpokenColor = (message: ChatMessage): string =>
  withAlpha(bubbleTextColor(message), 178 / 255)

/** Whether a message is a text of emoji alone. They are drawn large, and without a bubble around them. */
export const isEmojiOnly = ({ type, content }: ChatMessage): boolean =>
  type === 'Text' && typeof content === 'string' && isEmojiOnlyText(content)
