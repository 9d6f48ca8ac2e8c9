import { withQuery } from '~/navigation/location'
import { push } from '~/navigation/navigation'
import { page } from '~/navigation/pages'
import type { TouchEffects } from '~/navigation/touchActions'
import { unavailable, unbuilt } from '~/navigation/unbuilt'
import { showToast } from '~/ui/feedback/toast'

export const pages = {
  vipCenter: page('/vip-center', {
    load: unbuilt('VIP/支付'),
    read: ({ query }) => ({
      targetIndex: query('targetIndex') ?? '',
      triggerType: query('triggerType') ?? '',
    }),
    feature: 'VIP/支付',
  }),
  recharge: page('/recharge', {
    load: () => import('./recharge/RechargePage'),
    nolo: () => import('./recharge/NoloRechargePage'),
    feature: '充值支付',
  }),
  taskCenter: page('/task-center', { load: unbuilt('任务中心') }),
  applyInvoice: page('/apply-invoice', { load: () => import('./invoice/ApplyInvoicePage') }),
}

export const openVipCenter = ({ triggerType = '' } = {}) => push(withQuery('/vip-center', { triggerType }))
export const openRecharge = () => push('/recharge')
export const openApplyInvoice = () => push('/apply-invoice')
export const openTaskCenter = () => push('/task-center')

export const showSignInPopup: () => Promise<void> = unavailable
/**
 * Sells coins in a sheet over the page; `beans` is how many the user needs, 0 when nobody knows. Gives whether he has
 * paid. What he wanted to do he does again by himself.
 */
export async function showRechargeFastBottomSheet(beans = 0): Promise<boolean> {
  const code = await import('./recharge/RechargeFastBottomSheet').catch(() => null)
  if (!code) showToast('网络连接失败，请检查网络')
  return (await code?.openRechargeFastBottomSheet(beans)) ?? false
}

export const touchActions: TouchEffects = {
  Recharge: openRecharge,
  VipCenter: () => openVipCenter(),
  OpenVip: () => openVipCenter(),
  TaskCenter: openTaskCenter,
  SignPopup: showSignInPopup,
}
