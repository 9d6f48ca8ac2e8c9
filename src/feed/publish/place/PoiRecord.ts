import { maybe, type RecordOf, real, record, text } from '~/core/record'

/** A place that the map service knows. */
export const PoiRecord = record('PoiRecord', {
  title: text.strict(),
  /** Its address, or what it is. */
  snippet: text.strict(),
  city: text.strict(),
  latitude: maybe(real.strict()),
  longitude: maybe(real.strict()),
})
export type PoiRecord = RecordOf<typeof PoiRecord>
