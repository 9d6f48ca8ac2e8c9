import { useState } from 'react'
import { currentEdition } from '~/core/editions'
import { usePage } from '~/navigation/usePage'
import { TitledPage } from '~/ui/controls/TitledPage'
import { Asset } from '~/ui/pictures/Asset'
import { NetworkImageView } from '~/ui/pictures/NetworkImageView'
import { PayingCover } from '../recharge/PayingCover'
import { PlanRow } from './PlanRow'
import { showVipPrivilegeDetail } from './showVipPrivilegeDetail'
import { useVipSeller } from './useVipSeller'
import { VipAgreementRow } from './VipAgreementRow'
import type { VipCenterInfo, VipPrivilege } from './VipCenterInfo'
import css from './VipCenterPage.module.css'
import { joinText, VipPayButton } from './VipPayButton'
import { VipScroller } from './VipScroller'
import { VipSeller } from './VipSeller'
import { VipStatus } from './VipStatus'

export interface VipCenterPageProps {
  targetIndex: string
  triggerType: string
}

/** The membership page: how long the user is a member, what the plans cost, and what members get. */
export default function VipCenterPage({ targetIndex, triggerType }: VipCenterPageProps) {
  const { signal } = usePage()
  const [seller] = useState(
    () =>
      new VipSeller({ key: { targetIndex, type: triggerType }, isSheet: false, showsWays: false }, signal),
  )
  const vip = useVipSeller(seller)
  const { info, isPaying, buy } = vip

  if (!info) {
    return (
      <TitledPage title="会员中心">
        <VipStatus vip={vip} />
      </TitledPage>
    )
  }
  return (
    <div className={css.page}>
      <VipScroller className={css.scroll}>
        <header className={css.header}>
          <Asset name="assets/images/mine/quilo_vip_center_top.webp" className={css.ground} />
          <Asset
            name="assets/images/mine/quilo_vip_title.png"
            label="VIP"
            width={200}
            fit="contain"
            className={css.title}
            fallback={<b className={css.title}>VIP</b>}
          />
          <div className={css.status}>
            <Status info={info} />
            <p className={css.detail}>{info.detail}</p>
          </div>
          <button type="button" className={css.join} disabled={isPaying} onClick={buy}>
            {joinText(vip)}
          </button>
        </header>
        <h2 className={css.heading}>VIP会员套餐</h2>
        <PlanRow seller={seller} vip={vip} />
        <div className={css.agreement}>
          <VipAgreementRow seller={seller} vip={vip} size={14} />
        </div>
        <h2 className={css.heading}>
          个性化体验<em>{info.privilegeList.length}</em>大特权
        </h2>
        <div className={css.privileges}>
          {info.privilegeList.map((privilege, index) => (
            <Privilege
              key={privilege.type || index}
              privilege={privilege}
              onTap={() => void showVipPrivilegeDetail(info.privilegeList, privilege.type, signal)}
            />
          ))}
        </div>
      </VipScroller>
      <VipPayButton vip={vip} size="page" />
      {isPaying && <PayingCover />}
    </div>
  )
}

function Status({ info: { opened, remainDays } }: { info: VipCenterInfo }) {
  if (!opened) return <p>未购买</p>
  return (
    <p>
      {currentEdition().name}VIP还剩<b className={css.days}>{remainDays}</b>天
    </p>
  )
}

function Privilege({ privilege, onTap }: { privilege: VipPrivilege; onTap: () => void }) {
  const { icon, title, subTitle, type } = privilege
  return (
    <button type="button" className={css.privilege} disabled={type === ''} onClick={onTap}>
      <NetworkImageView url={icon} width={46} height={46} />
      <span>
        <b>{title}</b>
        <small>{subTitle}</small>
      </span>
    </button>
  )
}
