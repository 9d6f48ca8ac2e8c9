import { useState } from 'react'
import { type CloseDialog, openSheet } from '~/ui/dialogs/openDialog'
import { TitledSheet } from '~/ui/dialogs/TitledSheet'
import { StatusView } from '~/ui/feedback/StatusView'
import { showToast } from '~/ui/feedback/toast'
import { LoadingSpinner } from '~/ui/motion/LoadingSpinner'
import { Asset } from '~/ui/pictures/Asset'
import { showPayTypeSheet } from '../pay/PayTypeSheet'
import { openRecharge } from '../public'
import { CoinSeller } from './CoinSeller'
import { CornerTag } from './PackageRow'
import css from './RechargeFastBottomSheet.module.css'
import { useCoinSeller } from './useCoinSeller'

/**
 * Sells coins over the page where the user has run out of them; `beans` is how many they need, 0 when that is unknown.
 * Gives whether the user has paid, in the sheet or on the page with all packages, to which the sheet leads.
 */
export async function openRechargeFastBottomSheet(beans: number, reason: string): Promise<boolean> {
  const open = new AbortController()
  const seller = new CoinSeller(
    {
      query: { kind: 'recom', beans },
      rechargeEntry: 'Recom',
      paidText: '充值成功',
      choose: showPayTypeSheet,
    },
    open.signal,
  )
  // Whoever has just paid for some reads that they are on their way.
  if (reason && !seller.payments.news) showToast(reason)
  const wantsMore = await openSheet<boolean>(
    (close) => <RechargeFastBottomSheet seller={seller} close={close} />,
    { label: '选择充值金额' },
  )
  open.abort()
  const hasPaidOnPage = wantsMore && (await openRecharge())
  return seller.hasPaid || hasPaidOnPage === true
}

function RechargeFastBottomSheet({ seller, close }: { seller: CoinSeller; close: CloseDialog<boolean> }) {
  const { info, hasFailed, error, load, isPaying, buy } = useCoinSeller(seller)
  const [tapped, setTapped] = useState(0)
  const ordered = isPaying ? tapped : null

  return (
    <TitledSheet title="选择充值金额" height={395} onClose={() => close()}>
      {info && info.tplList.length > 0 ? (
        <div className={css.grid}>
          {info.tplList.map((tpl) => (
            <button
              key={tpl.tplId}
              type="button"
              className={css.package}
              disabled={isPaying}
              aria-busy={tpl.tplId === ordered}
              onClick={() => {
                setTapped(tpl.tplId)
                buy(tpl)
              }}
            >
              <span className={css.coins}>
                <Asset name="assets/images/recharge/icon_coin_01.png" width={24} height={24} label="金币" />
                <b>{tpl.beans - tpl.givenBeans}</b>
                {tpl.givenBeans > 0 && (
                  <span className={css.given}>
                    +送<b>{tpl.givenBeans}</b>
                  </span>
                )}
              </span>
              <b className={css.price}>
                {tpl.tplId === ordered ? (
                  <LoadingSpinner kind="button" color="var(--white)" />
                ) : (
                  `¥ ${tpl.money}`
                )}
              </b>
              <CornerTag url={tpl.leftTag} height={20} />
            </button>
          ))}
        </div>
      ) : hasFailed ? (
        <div className={css.failed}>
          <StatusView kind="error" error={error} onButton={load} />
        </div>
      ) : (
        <div className={css.wait} role="status" aria-label="加载中">
          <LoadingSpinner size={24} stroke={2} />
        </div>
      )}
      <footer className={css.footer}>
        <Asset name="assets/images/recharge/icon_coin_01.png" width={20} height={20} label="金币" />
        <b>{info?.beans}</b>
        <button type="button" className={css.more} onClick={() => close(true)}>
          更多充值金额
        </button>
      </footer>
    </TitledSheet>
  )
}
