import { perEdition } from '~/core/editions'
import { KeyValueStore } from '~/core/KeyValueStore'
import { Value } from '~/core/Notifier'
import { perUser } from '~/core/userScope'

const KEY = 'home_layout_type'
export const LIST = 0
export const GRID = 1

/** Rows or grid, as the user has chosen; null or negative until then. */
export const homeLayoutTypeProvider = perUser(() => new Value(KeyValueStore.current.readInt(KEY)))

export async function chooseHomeLayout(type: typeof LIST | typeof GRID): Promise<void> {
  homeLayoutTypeProvider().set(type)
  await KeyValueStore.current.write(KEY, type)
}

const hasGrid = perEdition({ common: true, nolo: false })

/** The user's choice, or else the server's. */
export function showsGrid(layoutType: number | null, vertical: boolean | null): boolean {
  if (!hasGrid()) return false
  return layoutType === null || layoutType < 0 ? vertical === false : layoutType !== LIST
}
