import { flag, maybe, type RecordOf, record, text } from '~/core/record'

/** The service's answer to a paid first greeting. */
export const ChatUpResult = record('ChatUpResult', {
  success: flag(true),
  message: maybe(text()),
  /** The text of the greeting, which the app then sends as a message. */
  content: text(),
})
export type ChatUpResult = RecordOf<typeof ChatUpResult>
