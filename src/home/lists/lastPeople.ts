import { lastSeen } from '~/core/lastSeen'
import { followFirstRows } from '~/ui/lists/followFirstRows'
import type { HomeListNotifier } from './HomeListNotifier'
import { HomeListState } from './HomeUserCard'

/** How many people are kept: more than fit on a screen. */
const MOST = 20

/** The first people of the nearby list, as the last run has shown them. */
export const lastPeople = lastSeen('last_people', HomeListState)

/** Keeps the first people of a list for the next start, as the list shows them. */
export function keepLastPeople(list: HomeListNotifier): void {
  followFirstRows(list, MOST, (people) => {
    const { vertical = null } = list.state.data ?? {}
    lastPeople.keep(HomeListState.make({ list: people, hasMore: true, vertical }))
  })
}
