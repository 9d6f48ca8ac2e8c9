import { callSession } from '~/call/state/CallSessionNotifier'
import { Effect } from '~/ui/motion/Effect'
import { useWatch } from '~/ui/useWatch'
import { showRechargeFastBottomSheet } from '~/wallet/public'
import css from './CallNotices.module.css'

/** Somebody runs out of coins: counts down to the end of the call. */
export function BalanceWarning() {
  const session = useWatch(callSession)
  const isMine = !session.balanceWarningForPeer
  const recharge = async () => {
    if (await showRechargeFastBottomSheet()) callSession().clearBalanceWarning()
  }
  return (
    <Effect kind="enterLeft" className={css.warning}>
      <div role="alert">
        {isMine ? '余额不足，通话将在' : '对方余额不足，通话将在'}
        <em>{session.balanceWarningSeconds}秒后断开</em>
        {session.balanceWarningTips && <em className={css.more}>{session.balanceWarningTips}</em>}
      </div>
      {isMine && (
        <Effect kind="pulse">
          <button type="button" className={css.recharge} onClick={() => void recharge()}>
            充值
          </button>
        </Effect>
      )}
    </Effect>
  )
}
