import { fetchRechargeInfo } from '../recharge/RechargeNotifier'
import { hasMoreCoins, type RechargeRespDto } from '../recharge/RechargeRespDto'
import { hasMoreMembership, type VipCenterInfo } from '../vip/VipCenterInfo'
import { vipApi } from '../vip/vipApi'

/** What users can buy in HarmonyOS's shop. */
interface Goods {
  readonly coins: RechargeRespDto
  readonly membership: VipCenterInfo
}

/** Gives what the logged-in user has; null when this can't be found out. */
export async function goodsOfUser(): Promise<Goods | null> {
  try {
    const [coins, membership] = await Promise.all([fetchRechargeInfo(), vipApi.getVipCenterInfo({})])
    return { coins, membership }
  } catch {
    return null
  }
}

export const hasMoreGoods = (now: Goods, before: Goods): boolean =>
  hasMoreCoins(now.coins, before.coins) || hasMoreMembership(now.membership, before.membership)
