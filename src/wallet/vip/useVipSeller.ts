import { useEffect } from 'react'
import { moments } from '~/core/moments'
import { whyFailed } from '~/ui/feedback/errors'
import { useGuarded } from '~/ui/useGuarded'
import { useMoments } from '~/ui/useMoments'
import { useWatch } from '~/ui/useWatch'
import { followCoupons } from './followCoupons'
import { selectedTplOf } from './VipCenterNotifier'
import type { VipSeller } from './VipSeller'

/** Gives the state of a seller to a view. Loads it when the view opens, and again when it may be old. */
export function useVipSeller(seller: VipSeller) {
  const state = useWatch(seller.vip)
  const isPaying = useWatch(seller.isPaying)
  useWatch(seller.chosenWay)
  const [buy] = useGuarded(() => seller.buy())
  const load = () => seller.vip.load()

  useEffect(() => {
    seller.payments.greet(seller)
    void seller.vip.load().then(() => {
      const { phase, error } = seller.vip.state
      // The view itself says why.
      if (phase === 'error' && whyFailed(error)) seller.showMessage('VIP信息加载失败')
    })
  }, [seller])
  useMoments([moments.networkBack, moments.userBack, moments.membershipChanged], load)

  useEffect(() => {
    const shown = new AbortController()
    followCoupons(seller.vip, seller.couponSeconds, shown.signal)
    return () => shown.abort()
  }, [seller])

  return { ...state, isPaying, tpl: selectedTplOf(state), buy: () => void buy(), load }
}
export type ShownVip = ReturnType<typeof useVipSeller>
