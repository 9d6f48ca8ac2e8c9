import { moments } from '~/core/moments'
import { Notifier } from '~/core/Notifier'
import { latest } from '~/core/signals'
import { perUser, perUserAndKey } from '~/core/userScope'
import { post } from '~/net/endpoint'
import { log } from '~/platform/log'
import { Payments } from '../pay/Payments'
import { CreatePayForm, type PayOrder, type PayType, parseRechargeOrder } from '../pay/PayOrder'
import { payApi } from '../pay/payApi'
import { boughtCoinsOf, RechargeRespDto, type RechargeTpl } from './RechargeRespDto'

/** Which packages to load: all, or those that fit a user who needs `beans` more coins. */
export type RechargeQuery = { readonly kind: 'normal' } | { readonly kind: 'recom'; readonly beans: number }

export interface RechargeState {
  readonly phase: 'idle' | 'loading' | 'data' | 'error'
  /** The last answer. It stays while it is loaded anew, and after a failure. */
  readonly info: RechargeRespDto | null
  /** The reason why nothing is there, in the phase "error". */
  readonly error?: unknown
}

export const fetchRechargeInfo = post('user/pay/recharge/info', RechargeRespDto)
const fetchRecommended = post('user/pay/recharge/recom', RechargeRespDto).takes<{
  beans: number
}>()

export const coinPayments = perUser(
  (signal) =>
    new Payments(signal, {
      name: 'coins',
      thanks: '充值成功',
      load: () => rechargeInfo({ kind: 'normal' }).load(),
      arrival: moments.coinsBought,
    }),
)

/** The user's coins and the packages on offer, shared by all views with the same query. */
export class RechargeNotifier extends Notifier<RechargeState> {
  readonly #loads

  constructor(
    private readonly query: RechargeQuery,
    owner: AbortSignal,
  ) {
    super({ phase: 'idle', info: null })
    this.#loads = latest(owner)
  }

  /** Loads the coins while the old ones stay in sight. The load that began last counts. */
  async load(): Promise<void> {
    const signal = this.#loads.next()
    const { query } = this
    if (!this.state.info) this.patch({ phase: 'loading' })
    try {
      const info = await (query.kind === 'normal'
        ? fetchRechargeInfo({}, { signal })
        : fetchRecommended({ beans: query.beans }, { signal }))
      if (signal.aborted) return
      this.patch({ phase: 'data', info })
      // One query alone is compared: the answers to two may come in another order than they were asked.
      if (query.kind === 'normal') coinPayments().note(boughtCoinsOf(info))
    } catch (error) {
      if (signal.aborted) return
      log.error('充值信息加载失败', error)
      if (!this.state.info) this.patch({ phase: 'error', error })
    }
  }

  /** Gives the service's name for a way to pay. Alipay may go through a payment gateway. */
  resolvePayType(payType: PayType): PayType {
    const isGateway = this.state.info?.alipayAggregationType === 'LianAPPAlipay'
    return payType === 'AlipayApp' && isGateway ? 'LianAPPAlipay' : payType
  }

  async createOrder(payType: PayType, rechargeEntry: 'My' | 'Recom', tpl: RechargeTpl): Promise<PayOrder> {
    const resolved = this.resolvePayType(payType)
    log(`创建充值订单: tplId=${tpl.tplId}, payType=${resolved}`)
    const form = CreatePayForm.make({ payType: resolved, tplId: tpl.tplId, rechargeEntry })
    return parseRechargeOrder(await payApi.createRechargeOrder(form), resolved)
  }
}

export const rechargeInfo = perUserAndKey(
  (query: RechargeQuery, signal) => new RechargeNotifier(query, signal),
)
