import { int, intOrNull, list, type RecordOf, record, text } from '~/core/record'

/** A greeting, or a topic to talk about, that is sent with one tap. */
export const QuickReplyBean = record('QuickReplyBean', {
  replyId: int(),
  content: text(),
  /** How often the greeting may still be sent; null without a limit. */
  remainTimes: intOrNull(),
})
export type QuickReplyBean = RecordOf<typeof QuickReplyBean>

export const FastReplyBean = record('FastReplyBean', {
  list: list(QuickReplyBean),
  tipList: list(text()),
  /** The most greetings that a user may have; the service enforces it. */
  replyNumLimit: int(10),
})
export type FastReplyBean = RecordOf<typeof FastReplyBean>
