import { flag, type RecordOf, record, text } from '~/core/record'

/** Whether the user may see their visitors; if not, how they can get that right. */
export const VisitorPermissionInfo = record('VisitorPermissionInfo', {
  hasPermission: flag(),
  exchangeUrl: text(),
  /** Whether the user can get a membership in exchange for something, at `exchangeUrl`, instead of buying it. */
  exchangeVip: flag(),
})
export type VisitorPermissionInfo = RecordOf<typeof VisitorPermissionInfo>
