import { NoloPayArea, PayTypeRow } from './NoloPayArea'
import css from './NoloVip.module.css'
import { PlanRow } from './PlanRow'
import { PrivilegeCarousel } from './PrivilegeCarousel'
import { useVipSeller } from './useVipSeller'
import { VipAgreementRow } from './VipAgreementRow'
import type { VipSeller } from './VipSeller'
import { VipStatus } from './VipStatus'

/** The sheet that sells the membership in the `nolo` edition. It also shows the ways to pay and the coupon. */
export function NoloVipSheetContent({ seller }: { seller: VipSeller }) {
  const vip = useVipSeller(seller)
  const { info, tpl } = vip
  if (!info) return <VipStatus vip={vip} />
  return (
    <div className={css.sheet}>
      <PrivilegeCarousel
        privileges={info.privilegeList}
        startType={seller.shop.key.targetIndex}
        turnAfter={5000}
      />
      <PlanRow seller={seller} vip={vip} />
      {tpl?.cyclePayTips && <p className={css.tips}>{tpl.cyclePayTips}</p>}
      <VipAgreementRow seller={seller} vip={vip} size={12} />
      <PayTypeRow seller={seller} vip={vip} />
      <NoloPayArea seller={seller} vip={vip} size="sheet" />
    </div>
  )
}
