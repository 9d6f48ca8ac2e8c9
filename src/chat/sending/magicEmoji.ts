import { animationMark } from '~/im/localExtra'
import { type ChatMessage, contentOf } from '~/im/models/ChatMessage'
import { contentToSend } from '~/im/send/ImMessageSender'
import type { ImMessageChange } from '~/platform/im'

const DICE = '[骰子]'
const FINGER = '[猜拳]'

/** An animated emoji with a random result. The sender's device draws it, so that both sides see the same. */
type MagicEmoji = 'dice' | 'finger'

export function magicEmojiOf(name: string): MagicEmoji | null {
  return name === DICE ? 'dice' : name === FINGER ? 'finger' : null
}

export function drawMagicEmojiResult(name: string, random = Math.random): string {
  switch (magicEmojiOf(name)) {
    case 'dice':
      return String(Math.floor(random() * 6) + 1)
    case 'finger':
      return ['paper', 'rock', 'scissors'][Math.floor(random() * 3)] ?? 'rock'
    default:
      return ''
  }
}

/**
 * The change with which an animated emoji is sent again: it plays again. If the service has refused it, a new result is
 * drawn, since nobody has seen the old one.
 */
export function playedAnew(message: ChatMessage): ImMessageChange {
  const emoji = contentOf(message, 'Expression_Animation')
  if (!emoji) return {}
  const result = message.failType === 'WEB' ? drawMagicEmojiResult(emoji.name) : emoji.result
  return {
    content: contentToSend('Expression_Animation', { ...emoji, result, played: false }),
    localExtra: animationMark(false),
  }
}
