import { AsyncNotifier } from '~/core/AsyncNotifier'
import { serviceNow } from '~/core/serviceClock'
import { perUserAndKey } from '~/core/userScope'
import { log } from '~/platform/log'
import { Payments } from '~/wallet/pay/Payments'
import { aiRobotApi } from '../aiRobotApi'
import { type AIPayBean, type AITplBean, hasEndlessCard } from '../models/AIPayBean'
import { CARD_GOODS } from './cardGoods'

export interface ChatCards {
  readonly info: AIPayBean
  /** When the first coupon ends, in ms of the service's clock; 0 without one. */
  readonly couponEndsAt: number
}

/** The cards for one companion, with the end of their coupon; shared by all views that sell them. */
export class AiChatCardNotifier extends AsyncNotifier<ChatCards> {
  readonly payments: Payments

  constructor(
    readonly robotId: number,
    private readonly signal: AbortSignal,
  ) {
    super(async (signal) => {
      const info = await aiRobotApi.payTpl({ robotId }, { signal })
      const seconds = info.tplList.find(({ couponExpire }) => couponExpire > 0)?.couponExpire ?? 0
      return { info, couponEndsAt: seconds && serviceNow() + seconds * 1000 }
    }, signal)
    const load = () => this.load()
    this.payments = new Payments(signal, { name: `${CARD_GOODS}${robotId}`, thanks: '充值成功', load })
    this.subscribe(({ data }) => data && this.payments.note(spanOf(data.info)))
  }

  /** Asks for the coupon that the service gives to users who leave without a card; null when the request fails. */
  async queryCoupon(): Promise<AITplBean | null> {
    const { robotId, signal } = this
    return aiRobotApi.getCoupon({ robotId }, { signal }).catch((error) => {
      log.error('查询优惠券失败: ', error)
      return null
    })
  }
}

export const chatCards = perUserAndKey((robotId: number, signal) => new AiChatCardNotifier(robotId, signal))

/** How long the user's card lasts. */
const spanOf = (info: AIPayBean): number => (hasEndlessCard(info) ? Infinity : info.payExpireTime)

/** The plan that is marked at first: a plan with a coupon, or else the first plan. */
export const preferredPlan = ({ tplList }: AIPayBean): AITplBean | null =>
  tplList.find(({ couponExpire, hasCoupon }) => couponExpire > 0 && hasCoupon) ?? tplList[0] ?? null
