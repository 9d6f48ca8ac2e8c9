import { post } from '~/net/endpoint'
import type { PayType } from '../pay/PayOrder'
import { CyclePayResult, VipCenterInfo } from './VipCenterInfo'
import type { VipCenterKey } from './VipCenterNotifier'

export const vipApi = {
  getVipCenterInfo: post('user/pay/recharge/vip/v2', VipCenterInfo).takes<Partial<VipCenterKey>>(),
  /** Orders a plan that renews itself. Nothing is paid before the user has signed. */
  requestCyclePay: post('user/pay/recharge/vip/cyclePay', CyclePayResult).takes<{
    targetUserId: number
    agreementType: PayType
    tplId: number
  }>(),
}
