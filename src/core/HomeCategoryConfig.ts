import type { HomeTab } from './appState'
import { int, list, type RecordOf, record, text } from './record'

const HomeCategory = record('HomeCategory', { categoryName: text(), categoryId: int() })

/** Which tabs the story home shows, and the one it opens with. */
export const HomeCategoryConfig = record('HomeCategoryConfig', {
  defaultTable: int(1),
  categoryList: list(HomeCategory),
})
export type HomeCategoryConfig = RecordOf<typeof HomeCategoryConfig>

export const homeTabsOf = (config: HomeCategoryConfig): HomeTab[] =>
  config.categoryList.map(({ categoryName, categoryId }) => ({
    name: categoryName,
    kind: 'category',
    id: categoryId,
  }))
