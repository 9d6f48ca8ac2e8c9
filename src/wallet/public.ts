import { Value } from '~/core/Notifier'
import { perUser } from '~/core/userScope'
import { withQuery } from '~/navigation/location'
import { pageStack, push } from '~/navigation/navigation'
import { page } from '~/navigation/pages'
import type { TouchEffects } from '~/navigation/touchActions'
import { codeOf } from '~/ui/dialogs/codeOf'

export const pages = {
  vipCenter: page('/vip-center', {
    load: () => import('./vip/VipCenterPage'),
    nolo: () => import('./vip/NoloVipCenterPage'),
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
  taskCenter: page('/task-center', { load: () => import('./tasks/TaskCenterPage') }),
  applyInvoice: page('/apply-invoice', { load: () => import('./invoice/ApplyInvoicePage') }),
}

export const openVipCenter = ({ triggerType = '' } = {}) => push(withQuery('/vip-center', { triggerType }))
export const openRecharge = () => push('/recharge')
export const openApplyInvoice = () => push('/apply-invoice')
/** A task that is done over the task centre may lead there again. */
export const openTaskCenter = () => pageStack.returnTo('/task-center') || push('/task-center')

/** The daily sign-in. Ends when the dialog has closed. */
export async function showSignInPopup(): Promise<void> {
  const code = await codeOf(import('./signIn/SignInDialog'), { anywhere: true })
  await code?.openSignInDialog()
}

/** The sheet that sells coins is open: it would go with its page, so that has to stay. */
export const isBuyingCoins = perUser(() => new Value(false))

/**
 * Sells coins in a sheet over the page; `beans` is how many the user needs, 0 when nobody knows. Gives whether he has
 * paid. What he wanted to do he does again by himself.
 */
export async function showRechargeFastBottomSheet(beans = 0): Promise<boolean> {
  const buying = isBuyingCoins()
  buying.set(true)
  try {
    const code = await codeOf(import('./recharge/RechargeFastBottomSheet'))
    return (await code?.openRechargeFastBottomSheet(beans)) ?? false
  } finally {
    buying.set(false)
  }
}

/**
 * Sells the membership in a sheet over the page. `targetIndex` is the privilege that the user was missing, `type` where;
 * both in the service's words. Gives whether he has paid.
 */
export async function showVipCenterSheet({ targetIndex = '', type = '' } = {}): Promise<boolean> {
  const code = await codeOf(import('./vip/openVipCenterSheet'))
  return (await code?.openVipCenterSheet({ targetIndex, type })) ?? false
}

export const touchActions: TouchEffects = {
  Recharge: openRecharge,
  VipCenter: () => openVipCenter(),
  OpenVip: () => openVipCenter(),
  TaskCenter: openTaskCenter,
  SignPopup: showSignInPopup,
}
