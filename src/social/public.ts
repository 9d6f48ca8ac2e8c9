import { push } from '~/navigation/navigation'
import { page } from '~/navigation/pages'
import { type TouchEffects, withText } from '~/navigation/touchActions'
import { unbuilt } from '~/navigation/unbuilt'
import { codeOf } from '~/ui/dialogs/codeOf'

export const pages = {
  visitor: page('/visitor', { load: () => import('./visitors/VisitorsPage') }),
  contacts: page('/contacts', {
    load: () => import('./friends/CloseFriendsPage'),
    read: ({ query }) => ({ title: query('title') || '好友' }),
  }),
  matchmaker: page('/matchmaker', { load: unbuilt('红娘') }),
  fateCalculate: page('/fate-calculate', { load: unbuilt('姻缘测算') }),
  fateFilter: page('/fate-filter', { load: unbuilt('姻缘筛选') }),
  fateHistory: page('/fate-history', { load: unbuilt('测算记录') }),
  fateResult: page('/fate-result', {
    load: unbuilt('测算结果'),
    read: ({ extra }) => ({ result: extra }),
  }),
  fateShare: page('/fate-share', { load: unbuilt('姻缘分享') }),
}

/** The place that the user shares with a close friend; `tab` is "Moment", "Anniversary" or else the tasks. */
export async function showIntimacyDetailSheet(friendId: number, tab: string): Promise<void> {
  const code = await codeOf(import('./space/IntimacyDetailSheet'))
  await code?.openFriendSpaceSheet(friendId, tab)
}
/** On which days the two have clocked in. */
export async function showIntimacyCalendarSheet(friendId: number, signal?: AbortSignal): Promise<void> {
  const code = await codeOf(import('./space/IntimacyCalendarSheet'))
  await code?.openIntimacyCalendar(friendId, signal)
}
/** What the user pays a friend for; the service names the friend. */
export async function showChargeRelationDialog(friendId: string): Promise<void> {
  const code = await codeOf(import('./paidRelation/ChargeRelationDialog'))
  await code?.openChargeRelationDialog(friendId)
}

export const touchActions: TouchEffects = {
  Marriage: () => push('/fate-calculate'),
  ChargeRelation: withText((value) => showChargeRelationDialog(value)),
}
