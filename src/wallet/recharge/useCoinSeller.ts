import { useEffect } from 'react'
import { moments } from '~/core/moments'
import { useGuarded } from '~/ui/useGuarded'
import { useMoments } from '~/ui/useMoments'
import { useWatch } from '~/ui/useWatch'
import type { CoinSeller } from './CoinSeller'
import type { RechargeTpl } from './RechargeRespDto'

/** Gives the state of a seller to a view. Loads it when the view opens, and again when it may be old. */
export function useCoinSeller(seller: CoinSeller) {
  const { phase, info, error } = useWatch(seller.coins)
  const isPaying = useWatch(seller.isPaying)
  const [buy] = useGuarded((tpl: RechargeTpl) => seller.buy(tpl))

  useEffect(() => {
    seller.payments.greet(seller)
    void seller.coins.load()
  }, [seller])
  useMoments([moments.networkBack, moments.userBack, moments.coinsChanged], () => seller.coins.load())

  return {
    ...{ info, isPaying, error, hasFailed: phase === 'error' },
    load: () => seller.coins.load(),
    buy: (tpl: RechargeTpl) => void buy(tpl),
  }
}
