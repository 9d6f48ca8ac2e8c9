import { Value } from './Notifier'
import { int, list, type RecordOf, record, text } from './record'

const HomeCategory = record('HomeCategory', { categoryName: text(), categoryId: int() })

/** Which tabs the story home shows, and the one it opens with. */
export const HomeCategoryConfig = record('HomeCategoryConfig', {
  defaultTable: int(1),
  categoryList: list(HomeCategory),
})
export type HomeCategoryConfig = RecordOf<typeof HomeCategoryConfig>

interface HomeTab {
  readonly name: string
  readonly kind: 'category'
  readonly id: number
}
export const homeTabsProvider = new Value<readonly HomeTab[]>([])

export const homeTabsOf = (config: HomeCategoryConfig): HomeTab[] =>
  config.categoryList.map(({ categoryName, categoryId }) => ({
    name: categoryName,
    kind: 'category',
    id: categoryId,
  }))
