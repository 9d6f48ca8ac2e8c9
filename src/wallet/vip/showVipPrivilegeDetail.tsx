import { openSheet } from '~/ui/dialogs/openDialog'
import { PrivilegeCarousel } from './PrivilegeCarousel'
import type { VipPrivilege } from './VipCenterInfo'
import { VipSheetFrame } from './VipSheetFrame'

/** Shows all privileges to read, beginning with the type that the user has tapped. */
export function showVipPrivilegeDetail(
  privileges: readonly VipPrivilege[],
  type: string,
  signal: AbortSignal,
): Promise<void> {
  return openSheet(
    (close) => (
      <VipSheetFrame onClose={() => close()}>
        <PrivilegeCarousel privileges={privileges} startType={type} />
      </VipSheetFrame>
    ),
    { label: '会员特权', signal },
  )
}
