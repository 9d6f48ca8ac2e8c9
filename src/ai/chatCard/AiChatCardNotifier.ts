import { AsyncNotifier } from '~/core/AsyncNotifier'
import { serviceNow } from '~/core/serviceClock'
import { log } from '~/platform/log'
import { aiRobotApi } from '../aiRobotApi'
import type { AIPayBean, AITplBean } from '../models/AIPayBean'

export interface ChatCards {
  readonly info: AIPayBean
  /** When the first coupon ends, in ms of the service's clock; 0 without one. */
  readonly couponEndsAt: number
}

/** The cards for one companion, with the end of their coupon. */
export class AiChatCardNotifier extends AsyncNotifier<ChatCards> {
  constructor(
    readonly robotId: number,
    private readonly signal: AbortSignal,
  ) {
    super(async (signal) => {
      const info = await aiRobotApi.payTpl({ robotId }, { signal })
      const seconds = info.tplList.find(({ couponExpire }) => couponExpire > 0)?.couponExpire ?? 0
      return { info, couponEndsAt: seconds && serviceNow() + seconds * 1000 }
    }, signal)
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

/** The plan that is marked at first: a plan with a coupon, or else the first plan. */
export const preferredPlan = ({ tplList }: AIPayBean): AITplBean | null =>
  tplList.find(({ couponExpire, hasCoupon }) => couponExpire > 0 && hasCoupon) ?? tplList[0] ?? null
