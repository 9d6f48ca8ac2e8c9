import { perEdition } from '~/core/editions'
import { Asset } from '~/ui/pictures/Asset'
import { Icon } from '~/ui/pictures/Icon'
import { useWatch } from '~/ui/useWatch'
import { AutoRenewLink } from './confirmVipAgreements'
import type { ShownVip } from './useVipSeller'
import css from './VipAgreement.module.css'
import { isFirstCyclePay } from './VipCenterNotifier'
import type { VipSeller } from './VipSeller'

export const checkPicture = perEdition({
  common: (on: boolean) => `assets/images/mine/quilo_icon_check_${on ? 'yes' : 'no'}_vip.png`,
  nolo: (on: boolean) => `packages/brand_nolo/assets/images/nolo_vip/icon_check_${on ? 'yes' : 'no'}_vip.png`,
})

interface Props {
  seller: VipSeller
  vip: ShownVip
  size: 12 | 14
}

/**
 * The consent to automatic renewal, until the user has agreed once. It is seen only for plans that renew themselves, but
 * keeps its place for the others: the plans may not move under the finger.
 */
export function VipAgreementRow({ seller, vip, size }: Props) {
  const { info } = vip
  const isAccepted = useWatch(seller.agreementAccepted)
  if (info?.hasCyclePay !== false || !info.tplList.some(({ cyclePay }) => cyclePay)) return null
  return (
    <label className={css.row} data-size={size} data-needed={isFirstCyclePay(vip)}>
      <input
        type="checkbox"
        className={css.box}
        checked={isAccepted}
        onChange={() => seller.agreementAccepted.set(!isAccepted)}
      />
      <Asset
        name={checkPicture()(isAccepted)}
        width={15}
        height={15}
        fallback={<Icon name="check" size={15} color={isAccepted ? undefined : 'var(--color-icon)'} />}
      />
      <span>
        同意
        <AutoRenewLink info={info} />
        价格更优惠，可随时取消
      </span>
    </label>
  )
}
