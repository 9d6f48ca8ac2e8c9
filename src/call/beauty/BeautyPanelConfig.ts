import { jsonBool, mapOf, type RecordOf, real, record, text } from '~/core/record'

/** The beauty settings as they are stored. They may name items and tabs that this version doesn't know. */
export const BeautyPanelConfig = record('BeautyPanelConfig', {
  enabled: jsonBool.plain(),
  primaryValues: mapOf(real.plain()),
  secondaryValues: mapOf(real.plain()),
  selectedItems: mapOf(text()),
})
export type BeautyPanelConfig = RecordOf<typeof BeautyPanelConfig>
