import { int, intOrNull, list, type RecordOf, record, text } from '~/core/record'

/** A greeting, or a topic to talk about, that is sent with one tap. */
export const QuickReplyBean = record('QuickReplyBean', {
  replyId: int(),
  content: text(),
  /** How often it may still be sent; none without a limit. */
  remainTimes: intOrNull(),
})
export type QuickReplyBean = RecordOf<typeof QuickReplyBean>

export const FastReplyBean = record('FastReplyBean', {
  list: list(QuickReplyBean),
  tipList: list(text()),
  /** How many greetings a user may have: the service sees to it. */
  replyNumLimit: int(10),
})
export type FastReplyBean = RecordOf<typeof FastReplyBean>
