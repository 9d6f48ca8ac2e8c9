import { useEffect } from 'react'
import { say } from '~/ui/feedback/say'
import { Effect } from '~/ui/motion/Effect'
import { showRechargeFastBottomSheet } from '~/wallet/public'
import css from './CallNotices.module.css'

interface Props {
  /** The seconds until the call ends. */
  seconds: number
  /** Further words of the service. */
  tips: string
  /** Whether the other side runs out of coins, not the user. */
  isForPeer?: boolean
  /** Called when the user has bought coins. */
  onPaid: () => void
}

/** The numbers of seconds left at which screen readers say the warning again. */
const SAID_AT = [10, 30]

/** Warns that somebody runs out of coins, and counts down to the end of the call. */
export function BalanceWarning({ seconds, tips, isForPeer = false, onPaid }: Props) {
  const recharge = async () => {
    if (await showRechargeFastBottomSheet()) onPaid()
  }
  const beginning = isForPeer ? '对方余额不足，通话将在' : '余额不足，通话将在'
  const stage = SAID_AT.find((limit) => seconds <= limit)
  // biome-ignore lint/correctness/useExhaustiveDependencies: said with the seconds left at the beginning of each stage
  useEffect(() => say(`${beginning}${seconds}秒后断开 ${tips}`), [beginning, stage])
  return (
    <Effect kind="enterLeft" className={css.warning}>
      <div>
        {beginning}
        <em>{seconds}秒后断开</em>
        {tips && <em className={css.more}>{tips}</em>}
      </div>
      {!isForPeer && (
        <Effect kind="pulse">
          <button type="button" className={css.recharge} onClick={() => void recharge()}>
            充值
          </button>
        </Effect>
      )}
    </Effect>
  )
}
