import { flag, type RecordOf, record, text } from '~/core/record'

/** Whether the user may see their visitors; if not, what gives them the right. */
export const VisitorPermissionInfo = record('VisitorPermissionInfo', {
  hasPermission: flag(),
  exchangeUrl: text(),
  /** Instead of buying it, the user may exchange for the membership. */
  exchangeVip: flag(),
})
export type VisitorPermissionInfo = RecordOf<typeof VisitorPermissionInfo>
