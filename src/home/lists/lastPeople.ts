import { parseJsonMap } from '~/core/json'
import { KeyValueStore } from '~/core/KeyValueStore'
import { log } from '~/platform/log'
import type { HomeListNotifier } from './HomeListNotifier'
import { HomeListState } from './HomeUserCard'

const KEY = 'last_people'
/** More than fit on a screen. */
const MOST = 20

/** The first people of the list as the last run has shown them; null after a new login. */
export function readLastPeople(): HomeListState | null {
  const stored = KeyValueStore.current.readString(KEY)
  if (stored === null) return null
  try {
    return HomeListState.read(parseJsonMap(stored))
  } catch (error) {
    log.error('The last people cannot be read', error)
    return null
  }
}

/** Keeps the first people of a list for the next start, with what the user has done to them. */
export function keepLastPeople(list: HomeListNotifier): void {
  list.subscribe(({ items, action, isBusy, data }, before) => {
    const isNew = items.slice(0, MOST).some((card, place) => card !== before.items[place])
    if (!isNew || isBusy || action === null) return
    // The offset stays 0: after a failed refresh the next page is the service's first.
    const page = { list: items.slice(0, MOST), hasMore: true, vertical: data?.vertical ?? null }
    void KeyValueStore.current.write(KEY, JSON.stringify(HomeListState.write(HomeListState.make(page))))
  })
}
