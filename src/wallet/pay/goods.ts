import { fetchRechargeInfo } from '../recharge/RechargeNotifier'
import { vipApi } from '../vip/vipApi'

/** What users can buy: coins, and days of membership. */
interface Goods {
  readonly coins: number
  readonly days: number
}

/** Gives the coins and days that the logged-in user has; null when this can't be found out. */
export async function goodsOfUser(): Promise<Goods | null> {
  try {
    const [{ rechargeBeans }, { remainDays }] = await Promise.all([
      fetchRechargeInfo(),
      vipApi.getVipCenterInfo({}),
    ])
    return { coins: rechargeBeans, days: remainDays }
  } catch {
    return null
  }
}

export const hasMoreGoods = (now: Goods, before: Goods): boolean =>
  now.coins > before.coins || now.days > before.days
