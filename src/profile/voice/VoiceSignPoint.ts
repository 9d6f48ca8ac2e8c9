import { at, list, maybe, type RecordOf, record, text } from '~/core/record'

/** A text that users may read aloud for their voice sign. */
export const VoiceSignPoint = record('VoiceSignPoint', {
  title: at('voiceTitle', text()),
  content: at('voiceContent', text()),
})
export type VoiceSignPoint = RecordOf<typeof VoiceSignPoint>

/** The service's texts to read aloud. Null when the answer has no list; the shown texts then stay. */
export const VoiceSignPoints = record('VoiceSignPoints', { points: maybe(list.strict(VoiceSignPoint)) })
