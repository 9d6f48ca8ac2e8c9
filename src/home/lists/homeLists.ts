import { nextChange } from '~/core/Notifier'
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
export async function anyHomeList(isWanted: (state: HomeListNotifier['state']) => boolean): Promise<void> {
  const lists = Object.values(homeLists).map((list) => list())
  while (!lists.some(({ state }) => isWanted(state))) await nextChange(lists)
}

const opened = (): HomeListNotifier[] =>
  Object.values(homeLists).flatMap((list) => (list.exists() ? [list()] : []))

/** Shows in all home lists that the user has greeted this person. */
export function markStruckUp(userId: number): void {
  for (const list of opened()) list.markStruckUp(userId)
}

const loaded = () => opened().filter(({ state }) => state.action !== null)

/** Shows other people in the open home lists, as the user has just asked for. */
export function reloadHomeLists(): void {
  for (const list of loaded()) void list.beginAnew()
}

/** Shows who is online by now in the open home lists, but for one in which the user scrolls already. */
export function renewHomeLists(): void {
  for (const list of loaded()) void list.renew()
}
