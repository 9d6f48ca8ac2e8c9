import { fetchRechargeInfo } from '../recharge/RechargeNotifier'
import { boughtCoinsOf } from '../recharge/RechargeRespDto'
import { membershipOf } from '../vip/VipCenterInfo'
import { vipApi } from '../vip/vipApi'

/** What users can buy in HarmonyOS's shop. */
interface Goods {
  readonly coins: number
  readonly membership: number
}

/** Gives how much the logged-in user has; null when this can't be found out. */
export async function goodsOfUser(): Promise<Goods | null> {
  try {
    const [info, vip] = await Promise.all([fetchRechargeInfo(), vipApi.getVipCenterInfo({})])
    return { coins: boughtCoinsOf(info), membership: membershipOf(vip) }
  } catch {
    return null
  }
}

export const hasMoreGoods = (now: Goods, before: Goods): boolean =>
  now.coins > before.coins || now.membership > before.membership
