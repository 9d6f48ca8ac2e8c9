import type { Offer } from './offers'

export interface CoinPack {
  readonly tplId: number
  readonly yuan: number
  /** All coins that the user gets, with those that are given on top. */
  readonly coins: number
  readonly given: number
  /** The coins that a user who pays by Alipay gets on top. */
  readonly givenByAlipay: number
  readonly tag: 'first' | 'hot' | 'best' | null
  readonly tips: string
}

const pack = (tplId: number, yuan: number, coins: number, more: Partial<CoinPack> = {}): CoinPack => ({
  tplId,
  yuan,
  given: 0,
  givenByAlipay: 0,
  tag: null,
  tips: '',
  ...more,
  coins: coins + (more.given ?? 0),
})

export const coinPacks: readonly CoinPack[] = [
  pack(1, 6, 60, { tag: 'first', tips: '新人尝鲜，只需一杯奶茶钱' }),
  pack(2, 30, 300, { given: 30 }),
  pack(3, 68, 680, { given: 90, givenByAlipay: 10, tag: 'hot', tips: '七成用户的选择' }),
  pack(4, 98, 980, { given: 150, givenByAlipay: 20 }),
  pack(5, 198, 1980, { given: 360, givenByAlipay: 50 }),
  pack(6, 328, 3280, { given: 720, givenByAlipay: 100 }),
  pack(7, 648, 6480, { given: 1620, givenByAlipay: 200, tag: 'best', tips: '每元多得2.5金币' }),
]

/** The packs that give a user at least this many coins, the smallest first. Six packs fill the app's sheet. */
export function packsFor(coins: number): readonly CoinPack[] {
  const enough = coinPacks.findIndex((one) => one.coins >= coins)
  const first = enough === -1 ? coinPacks.length : enough
  return coinPacks.slice(Math.min(first, coinPacks.length - 6)).slice(0, 6)
}

export function coinOffer(tplId: number): Offer | null {
  const bought = coinPacks.find((one) => one.tplId === tplId)
  return bought
    ? {
        title: `${bought.coins}金币`,
        yuan: bought.yuan,
        deliver({ ledger }, userId, payType) {
          const byAlipay = payType === 'AlipayApp' || payType === 'LianAPPAlipay'
          const coins = bought.coins + (byAlipay ? bought.givenByAlipay : 0)
          ledger.add(userId, '充值', { coins, isBought: true })
        },
      }
    : null
}
