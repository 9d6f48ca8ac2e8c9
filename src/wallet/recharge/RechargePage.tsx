import { openOnlineServicePage, openWebView } from '~/media/public'
import { NavBar } from '~/ui/controls/NavBar'
import { StatusView } from '~/ui/feedback/StatusView'
import { Asset } from '~/ui/pictures/Asset'
import { showPayTypeSheet } from '../pay/PayTypeSheet'
import { AgreementLine } from './AgreementLine'
import { PackageRow } from './PackageRow'
import { PayingCover } from './PayingCover'
import css from './RechargePage.module.css'
import { TopTipBar } from './TopTipBar'
import { balanceOf, useRechargePage } from './useRechargePage'

const shop = { choose: showPayTypeSheet }

/** Shows the user's coins and sells more. The page resolves with whether the user has paid. */
export default function RechargePage() {
  const { info, hasFailed, error, load, isPaying, buy, close } = useRechargePage(shop)

  return (
    <div className={css.page}>
      <Asset
        name="assets/images/recharge/bg_recharge_top.webp"
        className={css.top}
        fallback={<div className={css.top} />}
      />
      <NavBar title="充值" clear onBack={close} />
      <TopTipBar
        tips={info?.topTips}
        details={({ detailUrl }) => (detailUrl ? () => void openWebView(detailUrl, { title: '详情' }) : null)}
      />
      <div className={css.list}>
        <div className={css.balance}>
          <p>
            <b>{balanceOf(info)}</b>
            金币余额
          </p>
          <Asset name="assets/images/recharge/bg_recharge_head.webp" height={118} className={css.purse} />
        </div>
        <h2 className={css.title}>充值金额</h2>
        {info?.tplList.map((tpl) => (
          <PackageRow key={tpl.tplId} tpl={tpl} disabled={isPaying} onBuy={buy} />
        ))}
        {!info && <StatusView kind={hasFailed ? 'error' : 'loading'} error={error} onButton={load} />}
        <AgreementLine
          words="如遇到问题，点击联系"
          service="在线客服"
          onService={() => void openOnlineServicePage(info?.customerUrl ?? '')}
        />
      </div>
      {isPaying && <PayingCover />}
    </div>
  )
}
