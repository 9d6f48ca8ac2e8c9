import { push } from '~/navigation/navigation'
import { page } from '~/navigation/pages'
import { type TouchEffects, withText } from '~/navigation/touchActions'
import { codeOf } from '~/ui/dialogs/codeOf'

export const pages = {
  visitor: page('/visitor', { load: () => import('./visitors/VisitorsPage'), once: true }),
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
 * Opens the space that the user shares with a close friend. `tab` is "Task", "Moment" or "Anniversary"; any other text
 * opens the tasks. `level` is how close the two are, shown if the service doesn't send the level again.
 */
export async function showIntimacyDetailSheet(friendId: number, tab: string, level: number): Promise<void> {
  const code = await codeOf(import('./space/IntimacyDetailSheet'))
  await code?.openFriendSpaceSheet(friendId, tab, level)
}
/** Opens the calendar with the days on which the user and a friend have clocked in. */
export async function showIntimacyCalendarSheet(
  friendId: number,
  signal: AbortSignal,
  onLoaded?: () => void,
): Promise<void> {
  const code = await codeOf(import('./space/IntimacyCalendarSheet'))
  await code?.openIntimacyCalendar(friendId, signal, onLoaded)
}
/** Opens a dialog with what messages and calls with a friend cost. `friendId` comes from a link of the service. */
export async function showChargeRelationDialog(friendId: string): Promise<void> {
  const code = await codeOf(import('./paidRelation/ChargeRelationDialog'))
  await code?.openChargeRelationDialog(friendId)
}

export const touchActions: TouchEffects = {
  Marriage: () => push('/fate-calculate'),
  ChargeRelation: withText((value) => showChargeRelationDialog(value)),
}
