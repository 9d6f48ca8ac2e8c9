import { NoloPayArea, PayTypeRow } from './NoloPayArea'
import css from './NoloVip.module.css'
import { PlanRow } from './PlanRow'
import { PrivilegeCarousel } from './PrivilegeCarousel'
import { useVipSeller } from './useVipSeller'
import { VipAgreementRow } from './VipAgreementRow'
import type { VipSeller } from './VipSeller'
import { VipStatus } from './VipStatus'

/**
 * The sheet that sells the membership in the `nolo` edition. It also shows the ways to pay and the coupon. What only some
 * plans have keeps its place for the others: the plans may not move under the finger.
 */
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
      {info.tplList.some(({ cyclePayTips }) => cyclePayTips) && (
        <div className={css.allTips}>
          {info.tplList.map((each) => (
            <p key={each.tplId} className={css.tips} data-shown={each === tpl}>
              {each.cyclePayTips}
            </p>
          ))}
        </div>
      )}
      <VipAgreementRow seller={seller} vip={vip} size={12} />
      <PayTypeRow seller={seller} vip={vip} />
      <NoloPayArea seller={seller} vip={vip} size="sheet" />
    </div>
  )
}
