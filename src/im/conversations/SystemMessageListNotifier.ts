import { userScope } from '~/core/userScope'
import { type FetchedPage, PagedListNotifier } from '~/ui/lists/PagedListNotifier'
import type { PagedData } from '~/ui/lists/PagedListState'
import { imManager } from '../connection/IMManager'
import { parseImMessage } from '../decode/parseImMessage'
import { eventBus } from '../events/eventBus'
import type { ChatMessage } from '../models/ChatMessage'

const PAGE = 20

/** The messages of one of the service's notice accounts, newest first. */
export class SystemMessageListNotifier extends PagedListNotifier<ChatMessage> {
  constructor(
    readonly targetId: string,
    page: AbortSignal,
  ) {
    super({
      signal: AbortSignal.any([page, userScope.signal]),
      identity: ({ localId }) => localId,
      fetch: (cursor, action) => this.#fetch(cursor, action !== 'loadMore'),
      log: {
        loaded: (count, action) => `系统消息加载成功: targetId=${targetId}, count=${count}, action=${action}`,
        failed: '系统消息加载失败',
      },
    })
  }

  /** Adds new notices to the list until the returned function is called. */
  follow(): () => void {
    const end = new AbortController()
    const { signal } = end
    // The app may have given up connecting, and succeed later.
    imManager.onOpened(() => void (this.state.failed && this.load()), { signal })
    const receive = (message: ChatMessage) => {
      if (message.sdkMessage.targetId === this.targetId) this.prependItem(message)
    }
    eventBus.subscribe('privateMessage', receive, { signal })
    return () => end.abort()
  }

  async #fetch(cursor: number, first: boolean): Promise<FetchedPage<PagedData<ChatMessage>>> {
    // After a reload the page is open before the messages can be read.
    await imManager.settled()
    const history = await imManager.getHistoryMessages(this.targetId, cursor)
    if (!history) throw new Error('加载系统消息失败')
    const known = new Set(first ? [] : this.state.items.map(this.identity))
    const items = history.map(parseImMessage).filter((message) => !known.has(this.identity(message)))
    const next = history.at(-1)?.sentTime ?? 0
    return { items, next, hasMore: history.length >= PAGE && next > 0 && items.length > 0 }
  }
}
