import { useState } from 'react'
import { useBack, usePage } from '~/navigation/usePage'
import { CoinSeller, type CoinShop } from './CoinSeller'
import { useCoinSeller } from './useCoinSeller'

/** What both editions' recharge pages do. They close with whether the user has paid. */
export function useRechargePage(shop: Pick<CoinShop, 'choose' | 'notOnHarmony'>) {
  const { signal, pop } = usePage()
  const [seller] = useState(
    () =>
      new CoinSeller(
        { ...shop, query: { kind: 'normal' }, rechargeEntry: 'My', paidText: '充值成功 🎉' },
        signal,
      ),
  )
  const close = () => pop(seller.hasPaid)
  useBack(() => {
    close()
    return true
  })
  return { ...useCoinSeller(seller), close, signal }
}
