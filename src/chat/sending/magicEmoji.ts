const DICE = '[骰子]'
const FINGER = '[猜拳]'

/** An animated emoji whose result is drawn: each side must see the same, so the sender draws it. */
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
