import type { ReactNode } from 'react'
import { perEdition } from '~/core/editions'
import { LoadingSpinner } from '~/ui/motion/LoadingSpinner'
import { assetUrl } from '~/ui/pictures/Asset'
import { ServiceLink } from './confirmVipAgreements'
import type { ShownVip } from './useVipSeller'
import css from './VipPayButton.module.css'

const looks = perEdition({
  common: {
    tag: 'assets/images/mine/quilo_bg_vip_center_presenter_beans.png',
    /** Whether prices without a discount have a tag, too. */
    tagsAll: true,
    consent: '开通会员代表接受',
  },
  nolo: {
    tag: 'packages/brand_nolo/assets/images/nolo_vip/bg_vip_center_presenter_beans.png',
    tagsAll: false,
    consent: '开通前请阅读',
  },
})

interface Props {
  vip: ShownVip
  size: 'sheet' | 'page'
  /** Shown above the button. */
  children?: ReactNode
}

/** Gives the button's text: users who are members renew, others join. */
export const joinText = ({ info }: Pick<ShownVip, 'info'>) => (info?.opened ? '立即续费' : '立即开通')

/** The button with the price, which sells the selected plan. */
export function VipPayButton({ vip, size, children }: Props) {
  const { info, tpl, isPaying, buy } = vip
  const { tag, tagsAll, consent } = looks()
  const saving = tpl ? Math.max(0, tpl.originalMoney - tpl.money) : 0
  const title = joinText(vip) + (tpl?.cyclePay && tpl.tplName ? `（${tpl.tplName}）` : '')
  return (
    <footer className={css.footer} data-size={size}>
      {children}
      <div className={css.place}>
        <button type="button" className={css.pay} disabled={isPaying} aria-busy={isPaying} onClick={buy}>
          {isPaying ? (
            <LoadingSpinner size={20} stroke={2} color="var(--white)" />
          ) : (
            <>
              <small>￥</small>
              <b>{tpl?.money ?? 0}</b>
              <span>{title}</span>
            </>
          )}
        </button>
        {tpl && (tagsAll || saving > 0) && (
          <span className={css.tag} style={{ borderImageSource: `url(${assetUrl(tag)})` }}>
            立减{saving}元
          </span>
        )}
      </div>
      <p className={css.consent}>
        {consent}
        <ServiceLink info={info} />
      </p>
    </footer>
  )
}
