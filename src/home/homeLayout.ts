import { perEdition } from '~/core/editions'
import { KeyValueStore } from '~/core/KeyValueStore'
import { Value } from '~/core/Notifier'
import { perUser } from '~/core/userScope'

const KEY = 'home_layout_type'
export const LIST = 0
export const GRID = 1

/** How the user wants to see people; none, or a negative number, as long as he has not chosen. */
export const homeLayoutTypeProvider = perUser(() => new Value(KeyValueStore.current.readInt(KEY)))

export async function chooseHomeLayout(type: typeof LIST | typeof GRID): Promise<void> {
  homeLayoutTypeProvider().set(type)
  await KeyValueStore.current.write(KEY, type)
}

const hasGrid = perEdition({ common: true, nolo: false })

/** Until the user chooses, the server does. */
export function showsGrid(layoutType: number | null, vertical: boolean | null): boolean {
  if (!hasGrid()) return false
  return layoutType === null || layoutType < 0 ? vertical === false : layoutType !== LIST
}
