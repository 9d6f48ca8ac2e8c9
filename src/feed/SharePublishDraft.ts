import { list, type RecordOf, record, text } from '~/core/record'

/** What a post begins with when the user shares something as a post: words, and pictures of this device. */
export const SharePublishDraft = record('SharePublishDraft', {
  content: text(),
  imagePaths: list(text()),
})
export type SharePublishDraft = RecordOf<typeof SharePublishDraft>
