import { withQuery } from '~/navigation/location'
import { push } from '~/navigation/navigation'
import { page } from '~/navigation/pages'
import type { TouchEffects } from '~/navigation/touchActions'
import { unavailable, unbuilt } from '~/navigation/unbuilt'

export const pages = {
  vipCenter: page('/vip-center', {
    load: unbuilt('VIP/支付'),
    read: ({ query }) => ({
      targetIndex: query('targetIndex') ?? '',
      triggerType: query('triggerType') ?? '',
    }),
    feature: 'VIP/支付',
  }),
  recharge: page('/recharge', { load: unbuilt('充值支付'), feature: '充值支付' }),
  taskCenter: page('/task-center', { load: unbuilt('任务中心') }),
  applyInvoice: page('/apply-invoice', { load: unbuilt('申请发票') }),
}

export const openVipCenter = ({ triggerType = '' } = {}) => push(withQuery('/vip-center', { triggerType }))
export const openRecharge = () => push('/recharge')
export const openTaskCenter = () => push('/task-center')

export const showSignInPopup: () => Promise<void> = unavailable
/** Coins without leaving the page; the scene says what they are wanted for. Whether the user has paid. */
export const showRechargeFastBottomSheet: (scene: number) => Promise<boolean | undefined> = unavailable

export const touchActions: TouchEffects = {
  Recharge: openRecharge,
  VipCenter: () => openVipCenter(),
  OpenVip: () => openVipCenter(),
  TaskCenter: openTaskCenter,
  SignPopup: showSignInPopup,
}
