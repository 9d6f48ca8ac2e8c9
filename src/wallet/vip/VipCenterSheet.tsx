import { PlanRow } from './PlanRow'
import { PrivilegeCarousel } from './PrivilegeCarousel'
import { useVipSeller } from './useVipSeller'
import { VipAgreementRow } from './VipAgreementRow'
import css from './VipCenterSheet.module.css'
import { VipPayButton } from './VipPayButton'
import type { VipSeller } from './VipSeller'
import { VipStatus } from './VipStatus'

/** The content of the sheet that sells the membership where the user was missing it. */
export function VipCenterSheet({ seller }: { seller: VipSeller }) {
  const vip = useVipSeller(seller)
  const { info } = vip
  if (!info) return <VipStatus vip={vip} />
  return (
    <>
      <PrivilegeCarousel
        privileges={info.privilegeList}
        startType={seller.shop.key.targetIndex}
        turnAfter={3000}
      />
      <PlanRow seller={seller} vip={vip} />
      <div className={css.agreement}>
        <VipAgreementRow seller={seller} vip={vip} size={12} />
      </div>
      <VipPayButton vip={vip} size="sheet" />
    </>
  )
}
