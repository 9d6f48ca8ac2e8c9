import { useState } from 'react'
import { usePage } from '~/navigation/usePage'
import { NavBar } from '~/ui/controls/NavBar'
import { Asset } from '~/ui/pictures/Asset'
import { AvatarView } from '~/ui/pictures/AvatarView'
import { NetworkImageView } from '~/ui/pictures/NetworkImageView'
import { PayingCover } from '../recharge/PayingCover'
import { NoloPayArea, PayTypeRow } from './NoloPayArea'
import css from './NoloVip.module.css'
import { PlanRow } from './PlanRow'
import { showVipPrivilegeDetail } from './showVipPrivilegeDetail'
import { type ShownVip, useVipSeller } from './useVipSeller'
import { VipAgreementRow } from './VipAgreementRow'
import type { VipCenterPageProps } from './VipCenterPage'
import { joinText } from './VipPayButton'
import { VipScroller } from './VipScroller'
import { VipSeller } from './VipSeller'
import { VipStatus } from './VipStatus'

const picture = (name: string) => `packages/brand_nolo/assets/images/nolo_vip/${name}`

/** The membership page of the `nolo` edition. */
export default function NoloVipCenterPage({ targetIndex, triggerType }: VipCenterPageProps) {
  const { signal } = usePage()
  const [seller] = useState(
    () => new VipSeller({ key: { targetIndex, type: triggerType }, isSheet: false, showsWays: true }, signal),
  )
  const vip = useVipSeller(seller)
  const { info, tpl, isPaying } = vip

  if (!info) {
    return (
      <div className={css.page}>
        <NavBar title="会员中心" clear />
        <VipStatus vip={vip} />
      </div>
    )
  }
  const privileges = info.privilegeList
  return (
    <div className={css.page}>
      <VipScroller className={css.scroll}>
        <Asset name={picture('bg_vip_center_top.webp')} className={css.ground} />
        <UserCard vip={vip} />
        <h2 className={css.heading}>会员套餐</h2>
        <PlanRow seller={seller} vip={vip} />
        {tpl?.cyclePayTips && <p className={css.tips}>{tpl.cyclePayTips}</p>}
        <VipAgreementRow seller={seller} vip={vip} size={14} />
        <section className={css.privileges}>
          <h2>
            <Asset name={picture('icon_vip_privileges.png')} width={27} height={10} />
            个性化体验{privileges.length}大特权
            <Asset name={picture('icon_vip_privileges1.png')} width={28} height={10} />
          </h2>
          <div className={css.grid}>
            {privileges.map(({ icon, title, type }, index) => (
              <button
                key={type || index}
                type="button"
                disabled={type === ''}
                onClick={() => void showVipPrivilegeDetail(privileges, type, signal)}
              >
                <NetworkImageView url={icon} width={50} height={50} />
                {title}
              </button>
            ))}
          </div>
        </section>
        <PayTypeRow seller={seller} vip={vip} />
      </VipScroller>
      <NoloPayArea seller={seller} vip={vip} size="page" />
      {isPaying && <PayingCover />}
    </div>
  )
}

function UserCard({ vip }: { vip: ShownVip }) {
  const { info, isPaying, buy } = vip
  const count = info?.privilegeList.length ?? 0
  return (
    <section className={css.user}>
      <Asset name={picture('bg_vip_user.webp')} className={css.userGround} />
      <span className={css.head}>
        <AvatarView url={info?.headPic ?? ''} size={67} />
      </span>
      <Asset name={picture('ic_vip_title.png')} label="VIP" width={78} height={21} fit="contain" />
      <p>{count > 0 ? `${count}大特权，提升个性化体验` : '提升个性化体验，包月、包年优惠多多'}</p>
      <p className={css.detail}>{info?.detail}</p>
      <button type="button" className={css.join} disabled={isPaying} onClick={buy}>
        {joinText(vip)}
      </button>
    </section>
  )
}
