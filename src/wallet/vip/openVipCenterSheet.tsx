import { currentEdition } from '~/core/editions'
import { openSheet } from '~/ui/dialogs/openDialog'
import { NoloVipSheetContent } from './NoloVipSheetContent'
import type { VipCenterKey } from './VipCenterNotifier'
import { VipCenterSheet } from './VipCenterSheet'
import { VipSeller } from './VipSeller'
import { VipSheetFrame } from './VipSheetFrame'

/** Sells the membership in a sheet over the page where the user was missing it. Gives whether the user has paid. */
export async function openVipCenterSheet(key: VipCenterKey): Promise<boolean> {
  const open = new AbortController()
  const isNolo = currentEdition().code === 'nolo'
  const Content = isNolo ? NoloVipSheetContent : VipCenterSheet
  const seller = new VipSeller({ key, isSheet: true, showsWays: isNolo }, open.signal)
  await openSheet(
    (close) => (
      <VipSheetFrame onClose={() => close()}>
        <Content seller={seller} />
      </VipSheetFrame>
    ),
    { label: '开通会员' },
  )
  open.abort()
  return seller.hasPaid
}
