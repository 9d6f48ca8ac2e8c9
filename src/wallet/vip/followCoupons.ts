import type { Value } from '~/core/Notifier'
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
  const stop = vip.subscribe(look)
  const end = () => {
    clearInterval(timer)
    stop()
  }
  signal.addEventListener('abort', end, { once: true })
  look()
}

/** "59:59" and "01:02:05". */
export function formatCouponCountdown(seconds: number): string {
  const parts = [Math.floor((seconds % 3600) / 60), seconds % 60]
  if (seconds >= 3600) parts.unshift(Math.floor(seconds / 3600))
  return parts.map((part) => String(part).padStart(2, '0')).join(':')
}
