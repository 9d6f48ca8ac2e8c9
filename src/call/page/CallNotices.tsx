import { openRealNameAuth } from '~/account/public'
import { callSession } from '~/call/state/CallSessionNotifier'
import { Asset } from '~/ui/pictures/Asset'
import { Icon } from '~/ui/pictures/Icon'
import { useWatch } from '~/ui/useWatch'
import { BalanceWarning } from './BalanceWarning'
import css from './CallNotices.module.css'

/** Notices in a call: the price after the free time, and the service's advice. */
export function CallNotices() {
  const session = useWatch(callSession)
  const { freeTimeShown, freeSecondsLeft, priceText, tipsShown, tipsTitle, tipsContent } = session
  return (
    <div className={css.notices} data-raised={session.balanceWarningShown}>
      {tipsShown && (
        <div className={css.tips}>
          {tipsTitle && <strong>{tipsTitle}</strong>}
          {tipsContent && <p>{tipsContent}</p>}
        </div>
      )}
      {freeTimeShown && (
        <div className={css.free}>
          <p>
            免费通话<em>{freeSecondsLeft}秒</em>
          </p>
          <p>
            时长结束后
            <br />
            {priceText}
          </p>
        </div>
      )}
    </div>
  )
}

/** The warning that the call will end because one of the two runs out of coins. */
export function CoinsRunOut() {
  const session = useWatch(callSession)
  return (
    session.balanceWarningShown && (
      <BalanceWarning
        seconds={session.balanceWarningSeconds}
        tips={session.balanceWarningTips}
        isForPeer={session.balanceWarningForPeer}
        onPaid={() => callSession().clearBalanceWarning()}
      />
    )
  )
}

/** The button that leads to the verification of the name, without which the user's own picture is not sent. */
export const RealNamePill = () => (
  <button type="button" className={css.realName} onClick={() => void openRealNameAuth()}>
    去实名认证
    <Asset
      name="assets/images/common/ic_right_arrow.png"
      width={12}
      height={12}
      fallback={<Icon name="forward" size={12} />}
    />
  </button>
)
