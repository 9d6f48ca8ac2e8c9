import { type RecordOf, record, text } from '~/core/record'

/** A newer version of the phone app, as the start-up configuration announces it. */
export const CheckVersionResult = record('CheckVersionResult', {
  installUrl: text.plain(),
  md5Code: text.plain(),
  updateContent: text.plain(),
  newVersion: text.plain(),
  /** "None", "Recommend" or "Force". */
  updateType: text.plain('None'),
})
export type CheckVersionResult = RecordOf<typeof CheckVersionResult>
