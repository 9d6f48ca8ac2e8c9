import { type RecordOf, record, text } from '~/core/record'
import { post } from '~/net/endpoint'

/** What messages and calls between two people cost, in the service's words. */
export const RelationShipChargeInfo = record('RelationShipChargeInfo', {
  title: text.plain(),
  content: text.plain(),
})
export type RelationShipChargeInfo = RecordOf<typeof RelationShipChargeInfo>

/** Loads what contact with a friend costs. Callers tell the user of a failure. An id from a link is a text. */
export const loadPaidRelation = post('social/friend/relation/charge', RelationShipChargeInfo).takes<{
  friendId: number | string
}>()

export const paidRelationTitle = ({ title }: RelationShipChargeInfo): string => title || '付费关系'
