import { int, jsonBool, type RecordOf, record, text } from '~/core/record'
import { isAnimationStarted } from '../localExtra'
import { messageType } from './MessageType'

export const ExpressionAnimationBean = record('ExpressionAnimationBean', {
  expressionId: text.strict(),
  name: text.strict(),
  result: text.strict(),
  url: text.strict(),
  played: jsonBool.strict(),
})
export type ExpressionAnimationBean = RecordOf<typeof ExpressionAnimationBean>

export const SingleInternetMeme = record('SingleInternetMeme', {
  memeId: text.strict(),
  url: text.strict(),
  width: int.strict(),
  height: int.strict(),
})
export type SingleInternetMeme = RecordOf<typeof SingleInternetMeme>

/** Dice, a finger guess, or another animated emoji. */
export const animatedEmojiMessage = messageType(ExpressionAnimationBean, {
  summary: ({ name }) => name || '[动画表情]',
  // Each device plays the animation once, so what the sender's device has played does not count here.
  withLocalExtra: (emoji, { localExtra }) => ({ ...emoji, played: isAnimationStarted(localExtra) }),
})

export const memeMessage = messageType(SingleInternetMeme, { summary: () => '[动画表情]' })

const throws: { readonly [game: string]: { readonly [result: string]: string } } = {
  '[骰子]': { 1: '1点', 2: '2点', 3: '3点', 4: '4点', 5: '5点', 6: '6点' },
  '[猜拳]': { rock: '石头', paper: '布', scissors: '剪刀' },
}

/** What was thrown, such as "骰子 4点", for users who can't see it. Other emoji have their name alone. */
export function thrownWords({ name, result }: ExpressionAnimationBean): string {
  const thrown = throws[name]?.[result]
  return thrown ? `${name.slice(1, -1)} ${thrown}` : name
}
