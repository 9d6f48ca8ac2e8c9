import { perUser, userScope } from '~/core/userScope'
import { PagedListNotifier } from '~/ui/lists/PagedListNotifier'
import type { PagedData } from '~/ui/lists/PagedListState'
import { StoryApi, type StoryListResponse } from './StoryApi'
import type { StoryItem } from './StoryItem'

/** The stories that the user likes, the recommended ones, those of a category, and those that the user has heard. */
type StoryListKind = 'liked' | 'recommend' | 'category' | 'history'

export interface StoryListKey {
  readonly kind: StoryListKind
  /** The id of the category; 0 for the other kinds. */
  readonly categoryId: number
}

interface StoryListData extends PagedData<StoryItem> {
  /** The stories that the user has heard lately; only with the recommended stories. */
  readonly recent: readonly StoryItem[]
}
export type StoryListNotifier = PagedListNotifier<StoryItem, StoryListData>

const PAGE = 20

type Fetch = (offset: number, signal: AbortSignal, categoryId: number) => Promise<StoryListResponse>
const requests: Readonly<Record<StoryListKind, Fetch>> = {
  liked: (offset, signal) => StoryApi.likedList({ offset }, { signal }),
  recommend: (offset, signal) => StoryApi.recomList({ offset }, { signal }),
  category: (offset, signal, categoryId) =>
    StoryApi.pageListByCategory({ categoryId, offset, limit: PAGE }, { signal }),
  history: (offset, signal) => StoryApi.playHisList({ offset }, { signal }),
}

const openLists = perUser(() => new Map<string, StoryListNotifier>())
const nameOf = ({ kind, categoryId }: StoryListKey) => `${kind}_${categoryId}`

/** Gives the logged-in user's list of a kind. The list is made when it is first needed. */
export function storyList(key: StoryListKey): StoryListNotifier {
  const lists = openLists()
  const name = nameOf(key)
  const list = lists.get(name) ?? makeList(key)
  lists.set(name, list)
  return list
}

function makeList({ kind, categoryId }: StoryListKey): StoryListNotifier {
  const { signal } = userScope
  return new PagedListNotifier<StoryItem, StoryListData>({
    signal,
    identity: ({ audioId }) => audioId,
    async fetch(offset, action) {
      const page = await requests[kind](offset, signal, categoryId)
      const { list: items, playHisList: recent } = page
      return {
        items,
        recent,
        hasMore: page.hasMore && (action !== 'loadMore' || items.length > 0),
        // For the history, the service may leave out the offset; it is then the number of loaded stories.
        next: kind === 'history' ? page.offset || offset + items.length : page.offset,
      }
    },
    log: {
      loaded: (count) => `Stories loaded: ${count}, ${kind}`,
      failed: `故事会列表加载失败: type=${kind}, categoryId=${categoryId}`,
    },
  })
}

/** Loads the list of liked stories anew after a like has changed, if the list was opened before. */
export function refreshLikedStories(): void {
  void openLists()
    .get(nameOf({ kind: 'liked', categoryId: 0 }))
    ?.reloadChanged()
}
