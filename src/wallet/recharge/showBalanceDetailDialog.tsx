import { Button } from '~/ui/controls/Button'
import { openDialog } from '~/ui/dialogs/openDialog'
import { Asset } from '~/ui/pictures/Asset'
import type { RechargeRespDto } from './RechargeRespDto'
import css from './showBalanceDetailDialog.module.css'

const nolo = 'packages/brand_nolo/assets/images'

/** Shows how many of the user's coins were bought and how many were given. */
export function showBalanceDetailDialog(
  { beans, rechargeBeans, platformBeans }: RechargeRespDto,
  signal?: AbortSignal,
): Promise<void> {
  return openDialog(
    (close) => (
      <div className={css.card}>
        <Asset name={`${nolo}/common/bg_dialog.webp`} className={css.ground} />
        <p className={css.head}>
          <Asset name={`${nolo}/nolo_recharge/icon_coin_01.png`} width={20} height={20} />
          余额总量
        </p>
        <p className={css.total}>
          <b>{beans}</b>金币
        </p>
        <div className={css.kinds}>
          <Stat label="交友金币" value={rechargeBeans ?? 0} />
          <Stat label="娱乐金币" value={platformBeans} note="30天不登录自动清除" />
        </div>
        <Button wide className={css.button} onClick={() => close()}>
          我知道了
        </Button>
      </div>
    ),
    { label: '余额明细', signal },
  )
}

function Stat({ label, value, note }: { label: string; value: number; note?: string }) {
  return (
    <p className={css.stat}>
      {label}
      <b>{value}</b>
      {note && <small>{note}</small>}
    </p>
  )
}
