import { perEdition } from '~/core/editions'
import { KeyValueStore } from '~/core/KeyValueStore'
import { Value } from '~/core/Notifier'
import { perUser } from '~/core/userScope'

const KEY = 'home_layout_type'
export const LIST = 0
export const GRID = 1

/** Whether the user has chosen rows or the grid; null or negative before they have chosen. */
export const homeLayoutTypeProvider = perUser(() => new Value(KeyValueStore.current.readInt(KEY)))

export async function chooseHomeLayout(type: typeof LIST | typeof GRID): Promise<void> {
  homeLayoutTypeProvider().set(type)
  await KeyValueStore.current.write(KEY, type)
}

const hasGrid = perEdition({ common: true, nolo: false })

/** Whether people are shown in a grid: as the user has chosen, or else as the service wants it. */
export function showsGrid(layoutType: number | null, vertical: boolean | null): boolean {
  if (!hasGrid()) return false
  return layoutType === null || layoutType < 0 ? vertical === false : layoutType !== LIST
}
