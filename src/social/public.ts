import { push } from '~/navigation/navigation'
import { page } from '~/navigation/pages'
import { type TouchEffects, withText } from '~/navigation/touchActions'
import { codeOf } from '~/ui/dialogs/codeOf'

export const pages = {
  visitor: page('/visitor', { load: () => import('./visitors/VisitorsPage') }),
  contacts: page('/contacts', {
    load: () => import('./friends/CloseFriendsPage'),
    read: ({ query }) => ({ title: query('title') || '好友' }),
  }),
  matchmaker: page('/matchmaker', { load: () => import('./fate/MatchmakerPage') }),
  fateCalculate: page('/fate-calculate', { load: () => import('./fate/FateCalculatePage') }),
  fateFilter: page('/fate-filter', { load: () => import('./fate/FateFilterPage') }),
  fateHistory: page('/fate-history', { load: () => import('./fate/MatchRecordsPage') }),
  fateResult: page('/fate-result', {
    load: () => import('./fate/FateResultPage'),
    read: ({ extra }) => ({ result: extra }),
  }),
  fateShare: page('/fate-share', { load: () => import('./fate/FateSharePage') }),
}

/**
 * The place that the user shares with a close friend; `tab` is "Moment", "Anniversary" or else the tasks. The level says
 * how close the two are, for a service that does not say so again.
 */
export async function showIntimacyDetailSheet(friendId: number, tab: string, level: number): Promise<void> {
  const code = await codeOf(import('./space/IntimacyDetailSheet'))
  await code?.openFriendSpaceSheet(friendId, tab, level)
}
/** On which days the two have clocked in. */
export async function showIntimacyCalendarSheet(
  friendId: number,
  signal: AbortSignal,
  onLoaded?: () => void,
): Promise<void> {
  const code = await codeOf(import('./space/IntimacyCalendarSheet'))
  await code?.openIntimacyCalendar(friendId, signal, onLoaded)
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
