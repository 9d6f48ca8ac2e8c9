import type { Value } from '~/core/Notifier'
import { formatClockDuration } from '~/ui/helpers/text'
import { couponSecondsOf, selectedTplOf, type VipCenterNotifier } from './VipCenterNotifier'

/**
 * Keeps the seconds that the selected plan's coupon has left, until the signal aborts. When a coupon of any plan has
 * ended the plans are loaded anew, once: they have other prices now.
 */
export function followCoupons(vip: VipCenterNotifier, seconds: Value<number>, signal: AbortSignal): void {
  /** The plans for whose end the service has been asked. */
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

/** How long a coupon still holds. */
export const formatCouponCountdown = formatClockDuration
