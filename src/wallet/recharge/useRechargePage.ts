import { useState } from 'react'
import { useBack, usePage, usePageShown } from '~/navigation/usePage'
import { CoinSeller, type CoinShop } from './CoinSeller'
import type { RechargeRespDto } from './RechargeRespDto'
import { useCoinSeller } from './useCoinSeller'

/** Until it is known its place stays empty, and keeps its height. */
export const balanceOf = (info: RechargeRespDto | null) => info?.beans ?? '\u00a0'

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
  usePageShown(() => void seller.coins.load())
  const close = () => pop(seller.hasPaid)
  useBack(() => {
    close()
    return true
  })
  return { ...useCoinSeller(seller), close, signal }
}
