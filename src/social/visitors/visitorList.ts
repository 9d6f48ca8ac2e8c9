import { post } from '~/net/endpoint'
import { errorToMessage } from '~/ui/feedback/errors'
import { showToast } from '~/ui/feedback/toast'
import { PagedListNotifier } from '~/ui/lists/PagedListNotifier'
import { type VisitorItem, VisitorListInfo } from './VisitorItem'

const fetchVisitLog = post('social/friend/relation/visitLog', VisitorListInfo, {
  untoasted: true,
}).takes<{ offset: number }>()

/** Who has looked at the user's home page; ends with the page that shows it. */
export function visitorList(page: AbortSignal): PagedListNotifier<VisitorItem> {
  const visitors: PagedListNotifier<VisitorItem> = new PagedListNotifier<VisitorItem>({
    signal: page,
    identity: ({ userId }) => userId,
    async fetch(offset) {
      try {
        const { list, hasMore } = await fetchVisitLog({ offset }, { signal: page })
        return { items: list, hasMore, offset }
      } catch (error) {
        // Without rows the page itself says that the load has failed.
        if (visitors.state.items.length > 0 && !page.aborted) showToast(`加载失败: ${errorToMessage(error)}`)
        throw error
      }
    },
  })
  return visitors
}
