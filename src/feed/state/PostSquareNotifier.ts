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

/** What stands around the posts of the square, for all of its tabs. */
interface PostSquareState {
  readonly adList: readonly AdItem[]
  /** The circles to show: those that came with posts, or else those that a post can belong to. */
  readonly groups: readonly PostGroup[]
  /** Floats above the posts and leads to writing one for this circle. */
  readonly overflowGroup: PostGroupRef | null
}

const nothingAround: PostSquareState = { adList: [], groups: [], overflowGroup: null }

export type SquareTab = 'hot' | 'latest' | 'friends'

const names: Readonly<Record<PostType, string>> = { Recom: '热门', New: '最新', Intimate: '好友' }

class PostSquareNotifier extends Notifier<PostSquareState> {
  readonly lists: Readonly<Record<SquareTab, PostList>>
  #groupsCameWithPosts = false
  /** What stands around the posts is what the last run has shown. */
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
        async (offset, action, ended) => {
          log(`开始加载${names[postType]}动态列表 - offset: ${offset}, refresh: ${action !== 'loadMore'}`)
          const page = await feedApi.fetchPostList({ offset, postType }, { signal: ended })
          if (action !== 'loadMore') this.#takeExtras(page)
          return page
        },
        postType === 'Recom' ? last : null,
      )
    this.lists = { hot: list('Recom'), latest: list('New'), friends: list('Intimate') }
  }

  /** A failure is for the log: the posts can be read without them. */
  async loadGroupChoices(): Promise<void> {
    try {
      const { list } = await feedApi.fetchGroupChoices({}, { signal: this.signal })
      if (!this.signal.aborted && !this.#groupsCameWithPosts) this.patch({ groups: list })
    } catch (error) {
      if (!this.signal.aborted) log.error('加载圈子失败', error)
    }
  }

  /** A first page without some of it leaves what another tab has brought. */
  #takeExtras({ adList, groupList, overflowGroup }: PostListPage): void {
    if (groupList.length > 0) this.#groupsCameWithPosts = true
    this.patch({
      ...(this.#isOfLastRun && nothingAround),
      ...(adList.length > 0 && { adList }),
      ...(groupList.length > 0 && { groups: groupList }),
      ...(overflowGroup && { overflowGroup }),
    })
    this.#isOfLastRun = false
  }
}

export const postSquare = perUser((signal) => {
  const square = new PostSquareNotifier(signal)
  // The changes belong to the same login, and end with it.
  for (const list of Object.values(square.lists)) list.followChanges()
  keepLastPosts(square.lists.hot, () => {
    const { groups, ...around } = square.state
    return { ...around, groupList: groups }
  })
  return square
})
