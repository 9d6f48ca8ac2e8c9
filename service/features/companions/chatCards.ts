import { AIPayBean, AITplBean } from '~/ai/models/AIPayBean'
import { parseInt } from '~/core/json'
import type { Call } from '../../call'
import type { Person } from '../../people/Person'
import { perWorld, type World } from '../../world'
import { coupons } from '../wallet/coupons'
import type { Offer } from '../wallet/offers'
import { payTypesOf } from '../wallet/payWays'

const DAY = 24 * 60 * 60 * 1000
const FREE_MESSAGES = 30
const COUPON_MS = 15 * 60_000
const COUPON_YUAN = 5
const ENDLESS = -1

const plans = [
  { tplId: 7101, tplName: '3天畅聊卡', days: 3, originalMoney: 18, money: 12, leftTag: '' },
  { tplId: 7102, tplName: '30天畅聊卡', days: 30, originalMoney: 68, money: 38, leftTag: '超值' },
  { tplId: 7103, tplName: '永久畅聊卡', days: ENDLESS, originalMoney: 198, money: 128, leftTag: '' },
]
/** The id of the plan for which there are coupons. */
const COUPON_PLAN = 7102

/** Until when each user may talk with each companion. */
class ChatCards {
  /** When each card ends, in ms since the epoch, or `ENDLESS`. Both maps have a key of user and companion. */
  readonly #cards = new Map<string, number>()
  readonly #talked = new Map<string, number>()

  constructor(private readonly world: World) {}

  /** When the user's card for the companion ends; null without a card. */
  endOf(userId: number, companionId: number): number | null {
    const end = this.#cards.get(pair(userId, companionId))
    return end !== undefined && (end === ENDLESS || end > this.world.now()) ? end : null
  }

  add(userId: number, companionId: number, days: number): void {
    const end = this.endOf(userId, companionId)
    const isEndless = days === ENDLESS || end === ENDLESS
    const next = isEndless ? ENDLESS : (end ?? this.world.now()) + days * DAY
    this.#cards.set(pair(userId, companionId), next)
  }

  /** Counts a message to a companion. Gives false once the free messages are used up and the user has no card. */
  countMessage(userId: number, companionId: number): boolean {
    if (this.endOf(userId, companionId) !== null) return true
    const key = pair(userId, companionId)
    const talked = this.#talked.get(key) ?? 0
    if (talked >= FREE_MESSAGES) return false
    this.#talked.set(key, talked + 1)
    return true
  }

  /** Gives the user a coupon, one for each companion; false when the user has had it or has a card. */
  giveCoupon(userId: number, companionId: number): boolean {
    const coupon = couponOf(userId, companionId)
    if (coupons(this.world).has(coupon) || this.endOf(userId, companionId) !== null) return false
    coupons(this.world).give(coupon, COUPON_MS)
    return true
  }

  plansFor(userId: number, companionId: number): AITplBean[] {
    const left = coupons(this.world).left(couponOf(userId, companionId))
    return plans.map(({ days: _, ...plan }) => {
      const hasCoupon = plan.tplId === COUPON_PLAN && left > 0
      const money = plan.money - (hasCoupon ? COUPON_YUAN : 0)
      return AITplBean.make({
        ...plan,
        money,
        discountMoney: plan.originalMoney - money,
        tplType: 'AIChat',
        ...(hasCoupon && {
          hasCoupon,
          couponId: 1,
          couponTitle: `限时减${COUPON_YUAN}元`,
          couponMoney: COUPON_YUAN,
          couponExpire: Math.ceil(left / 1000),
          leftTag: '限时',
        }),
      })
    })
  }
}

const pair = (userId: number, companionId: number) => `${userId} ${companionId}`
const couponOf = (userId: number, companionId: number) => `card ${pair(userId, companionId)}`

export const chatCards = perWorld((world) => new ChatCards(world))

export function payInfo({ world, me }: Call, companion: Person): AIPayBean {
  const end = chatCards(world).endOf(me.id, companion.id)
  const runsOut = end !== null && end !== ENDLESS
  return AIPayBean.make({
    payExpireTime: runsOut ? Math.ceil((end - world.now()) / 1000) : (end ?? 0),
    payExpireTimeAt: runsOut
      ? new Date(end).toLocaleString('zh-CN', { dateStyle: 'long', timeStyle: 'short' })
      : '',
    userId: me.id,
    userName: me.nickname,
    userHeadpic: me.headPic,
    robotId: companion.id,
    robotName: companion.nickname,
    robotHeadpic: companion.headPic,
    payTypes: payTypesOf(world).payTypes,
    tplList: chatCards(world).plansFor(me.id, companion.id),
    title: end === null ? '你们的专属畅聊卡' : '畅聊卡生效中',
  })
}

/** What an order buys that names a card and a companion; null for an unknown one. */
export function chatCardOffer(
  tplId: number,
  { world, me, body }: Pick<Call, 'world' | 'me' | 'body'>,
): Offer | null {
  const plan = plans.find((one) => one.tplId === tplId)
  const companion = world.person(parseInt(body.robotId))
  if (!plan || companion?.kind !== 'ai') return null
  const offer: Offer = {
    title: `${companion.nickname}的${plan.tplName}`,
    yuan: plan.money,
    deliver: (_, userId) => chatCards(world).add(userId, companion.id, plan.days),
  }
  return tplId === COUPON_PLAN
    ? coupons(world).lower(offer, couponOf(me.id, companion.id), COUPON_YUAN)
    : offer
}
