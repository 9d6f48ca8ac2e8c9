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

/** The cards for one companion, and which of them the user has chosen. */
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

  /** Whether the service has a coupon for somebody who leaves without a card. */
  async queryCoupon(): Promise<AITplBean | null> {
    const { robotId, signal } = this
    return aiRobotApi.getCoupon({ robotId }, { signal }).catch((error) => {
      log.error('查询优惠券失败: ', error)
      return null
    })
  }
}

/** A plan with a coupon is offered first. */
export const preferredPlan = ({ tplList }: AIPayBean): AITplBean | null =>
  tplList.find(({ couponExpire, hasCoupon }) => couponExpire > 0 && hasCoupon) ?? tplList[0] ?? null
