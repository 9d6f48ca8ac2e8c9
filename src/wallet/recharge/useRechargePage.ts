import { useState } from 'react'
import { useBack, usePage } from '~/navigation/usePage'
import { CoinSeller, type CoinShop } from './CoinSeller'
import type { RechargeRespDto } from './RechargeRespDto'
import { useCoinSeller } from './useCoinSeller'

/** Gives the number of coins; a space until it is known, which keeps the line's height. */
export const balanceOf = (info: RechargeRespDto | null) => info?.beans ?? '\u00a0'

/** What the recharge pages of both editions do. They resolve with whether the user has paid. */
export function useRechargePage(shop: Pick<CoinShop, 'choose'>) {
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
