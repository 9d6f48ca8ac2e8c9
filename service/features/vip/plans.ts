import { TplCoupon, VipTpl } from '~/wallet/vip/VipCenterInfo'
import type { Call } from '../../call'
import { coupons } from '../wallet/coupons'
import type { Offer } from '../wallet/offers'
import { DAY, memberships } from './memberships'

type Buyer = Pick<Call, 'world' | 'me'>

interface Plan {
  readonly tplId: number
  readonly name: string
  readonly days: number
  readonly yuan: number
  /** The price without any discount. */
  readonly fullYuan: number
  /** The coins that come with the plan. */
  readonly coins: number
  readonly tips?: string
  readonly tag?: 'hot' | 'best'
  readonly renewsItself?: boolean
}

const monthly: Plan = {
  tplId: 101,
  name: '连续包月',
  days: 31,
  yuan: 30,
  fullYuan: 48,
  coins: 50,
  tag: 'hot',
  renewsItself: true,
}

const oneMonth: Plan = {
  tplId: 102,
  name: '1个月',
  days: 31,
  yuan: 48,
  fullYuan: 48,
  coins: 50,
  tips: '随时可买',
}

const plans: readonly Plan[] = [
  monthly,
  oneMonth,
  { tplId: 103, name: '3个月', days: 93, yuan: 118, fullYuan: 144, coins: 200 },
  { tplId: 104, name: '12个月', days: 366, yuan: 328, fullYuan: 576, coins: 1000, tag: 'best' },
]

/** The coupon that each newcomer has for a day, and by how many yuan it lowers the price. */
const coupon = { couponId: 7, tplId: 103, yuan: 20 }

/** The key of the user's coupon. Whoever is no member yet gets it with the first look at the plans. */
function couponOf({ world, me }: Buyer): string {
  const key = `membership ${me.id}`
  const isFirstLook = !coupons(world).has(key)
  if (isFirstLook && me.vip) coupons(world).spend(key)
  else if (isFirstLook) coupons(world).give(key, DAY)
  return key
}

/** Gives the user a coupon that ends after so many seconds. */
export const giveCoupon = (buyer: Buyer, seconds: number): void =>
  coupons(buyer.world).give(couponOf(buyer), seconds * 1000)

/**
 * The plan that the app proposes to the user: the monthly one, unless the user pays for it already. Small phones show
 * only the first two plans.
 */
const proposedTo = ({ world, me }: Buyer): Plan => (memberships(world).renewsItself(me) ? oneMonth : monthly)

export function plansFor(buyer: Buyer, origin: string): VipTpl[] {
  const proposed = proposedTo(buyer)
  return plans.map((plan) => {
    const { tplId, name, days, yuan, fullYuan, coins, tips = '', tag, renewsItself = false } = plan
    const left = tplId === coupon.tplId ? coupons(buyer.world).left(couponOf(buyer)) : 0
    const expireSecond = Math.max(0, Math.floor(left / 1000))
    const money = expireSecond > 0 ? yuan - coupon.yuan : yuan
    return VipTpl.make({
      tplId,
      tplName: name,
      days,
      money,
      originalMoney: fullYuan,
      preciseMoney: money,
      originalPreciseMoney: fullYuan,
      dayMoney: (money / days).toFixed(2),
      discount: money < fullYuan ? `${((10 * money) / fullYuan).toFixed(1)}折` : '',
      sendMoney: `送${coins}金币`,
      tips,
      selected: plan === proposed,
      leftTag: tag ? `${origin}cdn/wallet/tag-${tag}.svg` : '',
      cyclePay: renewsItself,
      cyclePayTips: renewsItself ? `到期前一天按¥${money}自动续费，可随时取消` : '',
      productId: `vip.${tplId}`,
      coupon:
        expireSecond > 0
          ? TplCoupon.make({ couponId: coupon.couponId, money: coupon.yuan, expireSecond })
          : null,
    })
  })
}

export const isRenewing = (tplId: number): boolean =>
  plans.some((one) => one.tplId === tplId && one.renewsItself === true)

export function vipOffer(tplId: number, buyer: Buyer): Offer | null {
  const plan = plans.find((one) => one.tplId === tplId)
  return plan ? offerOf(plan, buyer) : null
}

/** What members pay for each month who have agreed to pay again. */
export const renewingOffer = (buyer: Buyer): Offer => offerOf(monthly, buyer)

function offerOf(plan: Plan, buyer: Buyer): Offer {
  const offer: Offer = {
    title: `会员${plan.name}`,
    yuan: plan.yuan,
    deliver(world, userId) {
      const person = world.person(userId)
      if (!person) return
      world.ledger.add(userId, '开通会员赠送', { coins: plan.coins })
      memberships(world).extend(person, plan.days, plan.renewsItself === true)
    },
  }
  return plan.tplId === coupon.tplId ? coupons(buyer.world).lower(offer, couponOf(buyer), coupon.yuan) : offer
}
