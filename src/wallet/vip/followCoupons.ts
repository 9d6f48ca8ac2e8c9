import type { Value } from '~/core/Notifier'
import { formatClockDuration } from '~/ui/helpers/text'
import { couponSecondsOf, selectedTplOf, type VipCenterNotifier } from './VipCenterNotifier'

/**
 * Keeps `seconds` at the time for which the selected plan's coupon is still valid, until the signal aborts. When the
 * coupon of any plan has ended, loads the plans once more, since their prices have changed.
 */
export function followCoupons(vip: VipCenterNotifier, seconds: Value<number>, signal: AbortSignal): void {
  /** The `loadedAt` of the plans that have already been loaded anew because of an ended coupon. */
  let followed: number | null = null
  const look = () => {
    const { state } = vip
    seconds.set(couponSecondsOf(selectedTplOf(state), state))
    const hasEnded = state.info?.tplList.some(
      (tpl) => tpl.coupon && tpl.coupon.expireSecond > 0 && couponSecondsOf(tpl, state) === 0,
    )
    if (!hasEnded || followed === state.loadedAt) return
    followed = state.loadedAt
    void vip.load()
  }
  const timer = setInterval(look, 1000)
  signal.addEventListener('abort', () => clearInterval(timer), { once: true })
  vip.subscribe(look, { signal })
  look()
}

/** Writes how long a coupon is still valid. */
export const formatCouponCountdown = formatClockDuration
