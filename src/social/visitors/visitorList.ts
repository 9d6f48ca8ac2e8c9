import { post } from '~/net/endpoint'
import { errorToMessage } from '~/ui/feedback/errors'
import { showToast } from '~/ui/feedback/toast'
import { PagedListNotifier } from '~/ui/lists/PagedListNotifier'
import { type VisitorItem, VisitorListInfo } from './VisitorItem'

export const visitorApi = {
  visitLog: post('social/friend/relation/visitLog', VisitorListInfo, { untoasted: true }).takes<{
    offset: number
  }>(),
}

interface Visit extends VisitorItem {
  /** Visits have no number, and one person may have come several times. */
  readonly visitId: string
}

/** Who has looked at the user's home page; ends with the page that shows it. */
export function visitorList(page: AbortSignal): PagedListNotifier<Visit> {
  const visitors: PagedListNotifier<Visit> = new PagedListNotifier<Visit>({
    signal: page,
    identity: ({ visitId }) => visitId,
    async fetch(offset) {
      try {
        const { list, hasMore } = await visitorApi.visitLog({ offset }, { signal: page })
        return { items: list.map(asVisit), hasMore, offset }
      } catch (error) {
        // Without rows the page itself says that the load has failed.
        if (visitors.state.items.length > 0 && !page.aborted) showToast(`加载失败: ${errorToMessage(error)}`)
        throw error
      }
    },
  })
  return visitors
}

/** Another page may repeat a row; within one all are visits of their own, also those that look alike. */
function asVisit(visitor: VisitorItem, at: number, list: readonly VisitorItem[]): Visit {
  const textOf = ({ userId, visitCount, visitTime }: VisitorItem) => `${userId} ${visitCount} ${visitTime}`
  const text = textOf(visitor)
  const alike = list.slice(0, at).filter((other) => textOf(other) === text).length
  return { ...visitor, visitId: `${text} ${alike}` }
}
