import { lastSeen } from '~/core/lastSeen'
import { followFirstRows } from '~/ui/lists/followFirstRows'
import type { HomeListNotifier } from './HomeListNotifier'
import { HomeListState } from './HomeUserCard'

/** More than fit on a screen. */
const MOST = 20

/** The first people of the list as the last run has shown them. */
export const lastPeople = lastSeen('last_people', HomeListState)

/** Keeps the first people of a list for the next start, with what the user has done to them. */
export function keepLastPeople(list: HomeListNotifier): void {
  followFirstRows(list, MOST, (people) => {
    const { vertical = null } = list.state.data ?? {}
    // The offset stays 0: after a failed refresh the next page is the service's first.
    lastPeople.keep(HomeListState.make({ list: people, hasMore: true, vertical }))
  })
}
