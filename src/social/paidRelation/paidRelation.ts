import { type RecordOf, record, text } from '~/core/record'
import { post } from '~/net/endpoint'

/** What messages and calls between two people cost, in the service's words. */
export const RelationShipChargeInfo = record('RelationShipChargeInfo', {
  title: text.plain(),
  content: text.plain(),
})
export type RelationShipChargeInfo = RecordOf<typeof RelationShipChargeInfo>

/** The id is a text where the service itself has named it. Whoever calls tells the user of a failure. */
export const loadPaidRelation = post('social/friend/relation/charge', RelationShipChargeInfo, {
  untoasted: true,
}).takes<{ friendId: number | string }>()

export const paidRelationTitle = ({ title }: RelationShipChargeInfo): string => title || '付费关系'
