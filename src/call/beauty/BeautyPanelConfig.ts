import { jsonBool, mapOf, type RecordOf, real, record, text } from '~/core/record'

/** The beauty settings as they are stored. Items and tabs that this version doesn't know may be among them. */
export const BeautyPanelConfig = record('BeautyPanelConfig', {
  enabled: jsonBool.plain(),
  primaryValues: mapOf(real.plain()),
  secondaryValues: mapOf(real.plain()),
  selectedItems: mapOf(text()),
})
export type BeautyPanelConfig = RecordOf<typeof BeautyPanelConfig>
