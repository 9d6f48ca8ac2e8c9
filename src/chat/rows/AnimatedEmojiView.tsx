import { thrownWords } from '~/im/messageTypes/expressionMessages'
import { contentOf } from '~/im/models/ChatMessage'
import { emojiTable } from '~/im/models/emojiTable'
import { say } from '~/ui/feedback/say'
import { Asset } from '~/ui/pictures/Asset'
import { bubbleTextColor, isOwn } from './bubbleLook'
import css from './contents.module.css'
import type { MessageViewProps } from './MessageActions'
import { useRoll } from './useRoll'

const folder = 'assets/images/emoji/'
const dice = [1, 2, 3, 4, 5, 6].map((face) => `${folder}shaizi_${face}.png`)
const hands = ['scissors', 'rock', 'paper'].map((hand) => `${folder}pic_guessing_${hand}.png`)

/** The picture of a result; for an unknown result the picture of the game itself. */
export function resultPicture(name: string, result: string): string | null {
  const thrown = {
    '[骰子]': `${folder}shaizi_${result}.png`,
    '[猜拳]': `${folder}pic_guessing_${result}.png`,
  }[name]
  if (result === '' || !thrown) return null
  return [...dice, ...hands].includes(thrown) ? thrown : (emojiTable.get(name) ?? null)
}

/** Draws dice and finger guesses, which roll when they are first seen, and then show their result for good. */
export function AnimatedEmojiView({ message, actions }: MessageViewProps) {
  const emoji = contentOf(message, 'Expression_Animation')
  const rolls = emoji !== null && !emoji.played && emoji.result !== ''
  const { step, finished } = useRoll(message.localId, rolls, () => {
    actions.onAnimationPlayed(message)
    // What others throw is said when it arrives.
    if (emoji && isOwn(message)) say(thrownWords(emoji))
  })
  if (!emoji) return null

  const faces = emoji.name === '[骰子]' ? dice : hands
  const picture = finished ? resultPicture(emoji.name, emoji.result) : faces[step % faces.length]
  if (picture) {
    const label = finished ? thrownWords(emoji) : emoji.name
    return <Asset name={picture} width={120} height={120} fit="contain" label={label} className={css.game} />
  }
  return (
    <p className={isOwn(message) ? css.ownName : css.peerName} style={{ color: bubbleTextColor(message) }}>
      {emoji.name || '动画表情'}
    </p>
  )
}
