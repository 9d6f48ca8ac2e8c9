import { Notifier } from '~/core/Notifier'
import { perUser } from '~/core/userScope'
import type { AdItem } from '~/im/models/ChatHomeInfo'
import { log } from '~/platform/log'
import { feedApi, type PostType } from '../feedApi'
import type { PostGroupRef } from '../models/Post'
import type { PostGroup } from '../models/PostGroup'
import type { PostListPage } from '../models/PostListPage'
import { keepLastPosts, lastPosts } from './lastPosts'
import { PostList } from './PostList'

/** What surrounds the posts of the square, on all of its tabs. */
interface PostSquareState {
  readonly adList: readonly AdItem[]
  /** The circles to show: those that came with the posts; without any, those that a new post can belong to. */
  readonly groups: readonly PostGroup[]
  /** The circle of the floating button that leads to a new post. */
  readonly overflowGroup: PostGroupRef | null
}

const nothingAround: PostSquareState = { adList: [], groups: [], overflowGroup: null }

export type SquareTab = 'hot' | 'latest' | 'friends'

const names: Readonly<Record<PostType, string>> = { Recom: '热门', New: '最新', Intimate: '好友' }

class PostSquareNotifier extends Notifier<PostSquareState> {
  readonly lists: Readonly<Record<SquareTab, PostList>>
  #groupsCameWithPosts = false
  /** True while the state still shows what an earlier run has stored. */
  #isOfLastRun = true

  constructor(private readonly signal: AbortSignal) {
    const last = lastPosts.read()
    super({
      ...nothingAround,
      ...(last && { adList: last.adList, groups: last.groupList, overflowGroup: last.overflowGroup }),
    })
    const list = (postType: PostType) =>
      new PostList(
        signal,
        async (offset, action) => {
          log(`开始加载${names[postType]}动态列表 - offset: ${offset}, refresh: ${action !== 'loadMore'}`)
          const page = await feedApi.fetchPostList({ offset, postType }, { signal })
          if (action !== 'loadMore') this.#takeExtras(page)
          return page
        },
        postType === 'Recom' ? last : null,
      )
    this.lists = { hot: list('Recom'), latest: list('New'), friends: list('Intimate') }
  }

  /** Loads the circles that a new post can belong to. Only logs a failure, since the posts can be read without them. */
  async loadGroupChoices(): Promise<void> {
    try {
      const { list } = await feedApi.fetchGroupChoices({}, { signal: this.signal })
      if (!this.signal.aborted && !this.#groupsCameWithPosts) this.patch({ groups: list })
    } catch (error) {
      if (!this.signal.aborted) log.error('加载圈子失败', error)
    }
  }

  /** Takes the adverts and circles of a tab's first page. What is missing there stays as another tab has brought it. */
  #takeExtras({ adList, groupList, overflowGroup }: PostListPage): void {
    if (groupList.length > 0) this.#groupsCameWithPosts = true
    this.patch({
      // The circles stay: they may have come alone, before the posts.
      ...(this.#isOfLastRun && { adList: [], overflowGroup: null }),
      ...(adList.length > 0 && { adList }),
      ...(groupList.length > 0 && { groups: groupList }),
      ...(overflowGroup && { overflowGroup }),
    })
    this.#isOfLastRun = false
  }
}

export const postSquare = perUser((signal) => {
  const square = new PostSquareNotifier(signal)
  // The followed changes belong to the same login, and end with it.
  for (const list of Object.values(square.lists)) list.followChanges()
  keepLastPosts(square.lists.hot, () => {
    const { groups, ...around } = square.state
    return { ...around, groupList: groups }
  })
  return square
})
