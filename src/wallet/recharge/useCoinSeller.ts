import { useEffect } from 'react'
import { moments } from '~/core/moments'
import { useGuarded } from '~/ui/useGuarded'
import { useMoments } from '~/ui/useMoments'
import { useActive } from '~/ui/useShown'
import { useWatch } from '~/ui/useWatch'
import type { CoinSeller } from './CoinSeller'
import type { RechargeTpl } from './RechargeRespDto'

/** Gives the state of a seller to a view. Loads it when the user comes to the view, and again when it may be old. */
export function useCoinSeller(seller: CoinSeller) {
  const { phase, info, error } = useWatch(seller.coins)
  const isPaying = useWatch(seller.isPaying)
  const [buy] = useGuarded((tpl: RechargeTpl) => seller.buy(tpl))

  const active = useActive()
  useEffect(() => seller.payments.greet(seller), [seller])
  useEffect(() => {
    if (active) void seller.coins.load()
  }, [seller, active])
  const { coinsTaken, coinsBought, networkBack, userBack } = moments
  useMoments([coinsTaken, coinsBought, networkBack, userBack], () => seller.coins.load())

  return {
    ...{ info, isPaying, error, hasFailed: phase === 'error' },
    load: () => seller.coins.load(),
    buy: (tpl: RechargeTpl) => void buy(tpl),
  }
}
