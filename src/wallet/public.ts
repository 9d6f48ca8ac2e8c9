import { Value } from '~/core/Notifier'
import { perUser } from '~/core/userScope'
import { withQuery } from '~/navigation/location'
import { pageStack, push } from '~/navigation/navigation'
import { popupQueue } from '~/navigation/PopupQueue'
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
/** Opens the task centre. A task page that was opened from it leads back to it, instead of opening it again. */
export const openTaskCenter = () => pageStack.returnTo('/task-center') || push('/task-center')

/** Opens the daily sign-in. Resolves when the dialog has closed. */
export async function showSignInPopup(): Promise<void> {
  const code = await codeOf(import('./signIn/SignInDialog'), { anywhere: true })
  await code?.openSignInDialog()
  // The same popup may have come meanwhile, where the service is slow to ask for it.
  popupQueue().remove('sign_in')
}

/**
 * The pages, by their signals, on which a sheet sells something, or has led to the page that does. Such a page must stay
 * open, since the sheet would close with it.
 */
export const pagesThatSell = perUser(() => new Value<readonly (AbortSignal | undefined)[]>([]))

/** Whether the user is buying something on the page with this path, or on one that lies over it. */
export function isBuyingOver(path: string): boolean {
  const { pages } = pageStack
  const at = pages.findIndex((page) => page.path === path)
  return pages.slice(Math.max(at, 0)).some(({ signal }) => pagesThatSell().state.includes(signal))
}

/**
 * Runs `open`, which shows a sheet that sells something, unless the page has such a sheet already: several messages may
 * be refused at once. Gives whether the user has paid in this sheet.
 */
export async function sellOverPage(open: () => Promise<boolean | undefined>): Promise<boolean> {
  const selling = pagesThatSell()
  const page = pageStack.top?.signal
  if (selling.state.includes(page)) return false
  selling.set([...selling.state, page])
  try {
    return (await open()) ?? false
  } finally {
    selling.set(selling.state.filter((one) => one !== page))
  }
}

/**
 * Sells coins in a sheet over the page; `beans` is how many the user needs, 0 when that is unknown. The user reads the
 * `reason`, unless coins are on their way already. Gives whether the user has paid. The action that needed the coins
 * isn't repeated: the user taps again.
 */
export const showRechargeFastBottomSheet = (
  beans = 0,
  reason = beans > 0 ? '余额不足' : '',
): Promise<boolean> =>
  sellOverPage(async () => {
    const code = await codeOf(import('./recharge/RechargeFastBottomSheet'))
    return code?.openRechargeFastBottomSheet(beans, reason)
  })

/**
 * Sells the membership in a sheet over the page. Both options are the service's words: `targetIndex` for the privilege
 * that the user was missing, `type` for the place where they were missing it. Gives whether the user has paid.
 */
export const showVipCenterSheet = ({ targetIndex = '', type = '' } = {}): Promise<boolean> =>
  sellOverPage(async () => {
    const code = await codeOf(import('./vip/openVipCenterSheet'))
    return code?.openVipCenterSheet({ targetIndex, type })
  })

export const touchActions: TouchEffects = {
  Recharge: openRecharge,
  VipCenter: () => openVipCenter(),
  OpenVip: () => openVipCenter(),
  TaskCenter: openTaskCenter,
  SignPopup: showSignInPopup,
}
