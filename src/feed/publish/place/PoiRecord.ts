import { maybe, type RecordOf, real, record, text } from '~/core/record'

/** A place that the map service knows. */
export const PoiRecord = record('PoiRecord', {
  title: text.strict(),
  /** The place's address, or what kind of place it is. */
  snippet: text.strict(),
  city: text.strict(),
  latitude: maybe(real.strict()),
  longitude: maybe(real.strict()),
})
export type PoiRecord = RecordOf<typeof PoiRecord>
