import { AsyncNotifier } from '~/core/AsyncNotifier'
import { perUser } from '~/core/userScope'
import { StoryApi } from './StoryApi'
import type { StoryListKey } from './storyLists'

export interface StoryCategory extends StoryListKey {
  readonly name: string
}
export interface StoryHomeInfo {
  /** The index of the tab that is shown first, as the service sends it. */
  readonly defaultTab: number
  readonly tabs: readonly StoryCategory[]
}

/** The tabs for stories: two that every user has, and the service's categories. */
export const storyHomeInfoProvider = perUser(
  (signal) =>
    new AsyncNotifier<StoryHomeInfo>(async (ended) => {
      const { defaultTable, categoryList } = await StoryApi.homeInfo({}, { signal: ended })
      return {
        defaultTab: defaultTable,
        tabs: [
          { name: '喜欢', kind: 'liked', categoryId: 0 },
          { name: '推荐', kind: 'recommend', categoryId: 0 },
          ...categoryList.map(({ categoryName: name, categoryId }) => ({
            name,
            kind: 'category' as const,
            categoryId,
          })),
        ],
      }
    }, signal),
)
