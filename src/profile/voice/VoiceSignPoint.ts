import { at, list, maybe, type RecordOf, record, text } from '~/core/record'

/** A text that users may read aloud for their voice signature. */
export const VoiceSignPoint = record('VoiceSignPoint', {
  title: at('voiceTitle', text()),
  content: at('voiceContent', text()),
})
export type VoiceSignPoint = RecordOf<typeof VoiceSignPoint>

/** Without a list the texts that are shown stay. */
export const VoiceSignPoints = record('VoiceSignPoints', { points: maybe(list.strict(VoiceSignPoint)) })
