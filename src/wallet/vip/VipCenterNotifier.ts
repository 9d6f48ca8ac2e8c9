import { moments } from '~/core/moments'
import { Notifier } from '~/core/Notifier'
import { serviceNow } from '~/core/serviceClock'
import { latest } from '~/core/signals'
import { perUser, perUserAndKey } from '~/core/userScope'
import { log } from '~/platform/log'
import { Payments } from '../pay/Payments'
import { membershipOf, type VipCenterInfo, type VipTpl } from './VipCenterInfo'
import { vipApi } from './vipApi'

/** What has led the user to the membership, in the service's words. */
export interface VipCenterKey {
  /** The privilege that the user was missing, such as "VipVisitor". */
  readonly targetIndex: string
  /** The place where the user was missing the privilege, such as "ChatTips". */
  readonly type: string
}

export interface VipCenterState {
  readonly phase: 'loading' | 'data' | 'error'
  /** The reason why nothing is there, in the phase "error". */
  readonly error?: unknown
  /** The last answer. It stays while it is loaded anew, and after a failure. */
  readonly info: VipCenterInfo | null
  /** When `info` was loaded, in ms of the service's clock. The time of coupons runs from then on. */
  readonly loadedAt: number
  /** The plan that the user has chosen; null as long as the service's suggestion is selected. */
  readonly chosenTplId: number | null
}

/** The key of views that the user has opened by themselves. */
const plainKey: VipCenterKey = { targetIndex: '', type: '' }

export const membershipPayments = perUser(
  (signal) =>
    new Payments(signal, {
      name: 'membership',
      thanks: '开通成功',
      load: () => vipCenter(plainKey).load(),
      arrival: moments.membershipChanged,
    }),
)

/** The user's membership and the plans on offer, shared by all views with the same key. */
export class VipCenterNotifier extends Notifier<VipCenterState> {
  readonly #loads

  constructor(
    readonly key: VipCenterKey,
    owner: AbortSignal,
  ) {
    super({ phase: 'loading', info: null, loadedAt: 0, chosenTplId: null })
    this.#loads = latest(owner)
  }

  /** Loads the plans while the old ones stay in sight. The load that began last counts. A chosen plan stays chosen. */
  async load(): Promise<void> {
    const signal = this.#loads.next()
    const { targetIndex, type } = this.key
    if (!this.state.info) this.patch({ phase: 'loading' })
    try {
      const info = await vipApi.getVipCenterInfo(
        { ...(targetIndex && { targetIndex }), ...(type && { type }) },
        { signal },
      )
      if (signal.aborted) return
      // Whoever has just signed a plan that renews itself must not sign it again with the next tap.
      const hasSigned =
        info.hasCyclePay && !this.state.info?.hasCyclePay && selectedTplOf(this.state)?.cyclePay
      this.patch({ phase: 'data', info, loadedAt: serviceNow(), ...(hasSigned && { chosenTplId: null }) })
      // As for coins, one query alone is compared.
      if (this === vipCenter(plainKey)) membershipPayments().note(membershipOf(info))
    } catch (error) {
      if (signal.aborted) return
      log.error('加载 VIP 信息失败: ', error)
      if (!this.state.info) this.patch({ phase: 'error', error })
    }
  }

  choose({ tplId }: VipTpl): void {
    this.patch({ chosenTplId: tplId })
  }
}

export function selectedTplOf({ info, chosenTplId }: VipCenterState): VipTpl | null {
  const plans = info?.tplList ?? []
  return (
    plans.find(({ tplId }) => tplId === chosenTplId) ??
    plans.find(({ selected }) => selected) ??
    plans[0] ??
    null
  )
}

/** Whether the selected plan renews itself and the user hasn't agreed to that before. */
export const isFirstCyclePay = (state: VipCenterState): boolean =>
  state.info?.hasCyclePay === false && selectedTplOf(state)?.cyclePay === true

/** Gives the whole seconds for which a plan's coupon is still valid; 0 when the plan has none. */
export const couponSecondsOf = (tpl: VipTpl | null, { loadedAt }: VipCenterState): number =>
  Math.max(0, (tpl?.coupon?.expireSecond ?? 0) - Math.floor((serviceNow() - loadedAt) / 1000))

export const vipCenter = perUserAndKey((key: VipCenterKey, signal) => new VipCenterNotifier(key, signal))
