import { conversationList } from '~/im/conversations/ConversationListNotifier'
import { ApiError } from '~/net/ApiError'
import { post } from '~/net/endpoint'
import { tellFailure } from '~/ui/feedback/errors'
import { PagedListNotifier } from '~/ui/lists/PagedListNotifier'
import { checkVisitorPermission } from './checkVisitorPermission'
import { type VisitorItem, VisitorListInfo } from './VisitorItem'

const FORBIDDEN = 403

export const visitorApi = {
  visitLog: post('social/friend/relation/visitLog', VisitorListInfo).takes<{
    offset: number
  }>(),
}

/** The people who have looked at the user's home page. Ends with the page that shows them. */
export function visitorList(page: AbortSignal): PagedListNotifier<VisitorItem> {
  const visitors: PagedListNotifier<VisitorItem> = new PagedListNotifier<VisitorItem>({
    signal: page,
    async fetch(offset, action) {
      try {
        const { list, hasMore } = await visitorApi.visitLog({ offset }, { signal: page })
        // The service no longer counts these visits as new, and the message list shows their number.
        if (offset === 0) void conversationList().loadChatHome()
        return { items: list, hasMore }
      } catch (error) {
        // Nobody has asked for a renewal.
        if (action === 'anew') throw error
        // As long as there are no rows, the page itself tells of the failure.
        if (visitors.state.items.length > 0 && !page.aborted) tellFailure(error, '加载失败: ')
        // Whoever has come by the page's address hasn't been asked yet whether they may see it.
        else if (error instanceof ApiError && error.code === FORBIDDEN)
          void checkVisitorPermission(page, 'Visit')
        throw error
      }
    },
  })
  return visitors
}
