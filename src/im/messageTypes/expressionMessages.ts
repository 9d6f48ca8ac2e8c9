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
