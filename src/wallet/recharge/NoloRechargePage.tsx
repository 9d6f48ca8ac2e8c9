import { openContactServicePage } from '~/media/public'
import { handleTouchAction } from '~/navigation/handleTouchAction'
import { nameOfTouchAction } from '~/navigation/nameOfTouchAction'
import { NavBar } from '~/ui/controls/NavBar'
import { StatusView } from '~/ui/feedback/StatusView'
import { Asset } from '~/ui/pictures/Asset'
import { BannerCarouselView } from '~/ui/pictures/BannerCarouselView'
import { type PayTypeSheetOptions, showPayTypeSheet } from '../pay/PayTypeSheet'
import { AgreementLine } from './AgreementLine'
import css from './NoloRechargePage.module.css'
import { PackageRow } from './PackageRow'
import { PayingCover } from './PayingCover'
import type { RechargeTpl } from './RechargeRespDto'
import { showAntiFraudDialog } from './showAntiFraudDialog'
import { showBalanceDetailDialog } from './showBalanceDetailDialog'
import { TopTipBar } from './TopTipBar'
import { balanceOf, useRechargePage } from './useRechargePage'

const shop = {
  choose: (tpl: RechargeTpl, options: PayTypeSheetOptions) =>
    showPayTypeSheet(tpl, { ...options, look: 'nolo' }),
}
const picture = (name: string) => `packages/brand_nolo/assets/images/nolo_recharge/${name}`

/** The recharge page of the `nolo` edition. */
export default function NoloRechargePage() {
  const { info, hasFailed, error, load, isPaying, buy, close, signal } = useRechargePage(shop)

  return (
    <div className={css.page}>
      <NavBar title="充值" clear light onBack={close} />
      <TopTipBar
        tips={info?.topTips}
        details={(tips) =>
          tips.detailUrl || tips.detailPic ? () => void showAntiFraudDialog(tips, signal) : null
        }
      />
      <div className={css.scroll}>
        <div className={css.header}>
          <Asset name={picture('bg_recharge_top.webp')} height={112} className={css.purse} />
          <b className={css.balance}>{balanceOf(info)}</b>
          <button
            type="button"
            className={css.hint}
            disabled={!info}
            onClick={() => info && void showBalanceDetailDialog(info, signal)}
          >
            金币余额
            <Asset name={picture('icon_hint.png')} width={14} height={14} />
          </button>
        </div>
        <div className={css.panel}>
          <BannerCarouselView
            items={info?.adList ?? []}
            picture={({ resUrl }) => resUrl}
            name={({ adTitle, touchType }) => adTitle || nameOfTouchAction(touchType)}
            onTap={({ touchType, touchValue }) => handleTouchAction(touchType, touchValue)}
            height="calc(60 / 390 * 100cqw)"
          />
          {info?.tplList.map((tpl) => (
            <PackageRow key={tpl.tplId} tpl={tpl} disabled={isPaying} onBuy={buy} />
          ))}
          {!info && <StatusView kind={hasFailed ? 'error' : 'loading'} error={error} onButton={load} />}
          <AgreementLine
            words="如遇到问题，点击"
            service="联系客服"
            onService={() => void openContactServicePage(info?.customerUrl ?? '')}
          />
        </div>
      </div>
      {isPaying && <PayingCover />}
    </div>
  )
}
