import { perUser } from '~/core/userScope'
import { homeApi } from '../homeApi'
import { HomeListNotifier, type HomeListType } from './HomeListNotifier'
import { keepLastPeople } from './lastPeople'
import { NearbyListNotifier } from './NearbyListNotifier'

export const recommendListProvider = perUser(
  (signal) =>
    new HomeListNotifier(
      'recommend',
      (offset) => homeApi.requestHomeRecommend({ offset }, { signal }),
      signal,
    ),
)
export const newUserListProvider = perUser(
  (signal) =>
    new HomeListNotifier('newUser', (offset) => homeApi.requestHomeNewUsers({ offset }, { signal }), signal),
)
export const nearbyListProvider = perUser((signal) => {
  const list = new NearbyListNotifier(signal)
  keepLastPeople(list)
  return list
})

export const homeLists = {
  recommend: recommendListProvider,
  nearby: nearbyListProvider,
  newUser: newUserListProvider,
} satisfies Record<HomeListType, () => HomeListNotifier>

/** Resolves when one of the home lists is as wanted. */
export function anyHomeList(isWanted: (state: HomeListNotifier['state']) => boolean): Promise<void> {
  const found = new AbortController()
  return new Promise((resolve) => {
    found.signal.addEventListener('abort', () => resolve())
    for (const list of Object.values(homeLists)) {
      const look = (state: HomeListNotifier['state']) => isWanted(state) && found.abort()
      list().subscribe(look, found)
      look(list().state)
    }
  })
}

const opened = (): HomeListNotifier[] =>
  Object.values(homeLists).flatMap((list) => (list.exists() ? [list()] : []))

/** Shows in all home lists that the user has greeted this person. */
export function markStruckUp(userId: number): void {
  for (const list of opened()) list.markStruckUp(userId)
}

/** Loads the open home lists anew, since other people belong into them by now. */
export function reloadHomeLists(): void {
  for (const list of opened()) if (list.state.action !== null) void list.beginAnew()
}
