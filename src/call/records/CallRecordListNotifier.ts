import { perUser } from '~/core/userScope'
import { conversationList } from '~/im/conversations/ConversationListNotifier'
import { post } from '~/net/endpoint'
import { log } from '~/platform/log'
import { PagedListNotifier } from '~/ui/lists/PagedListNotifier'
import { CallRecordListInfo, type SingleCallRecord } from './SingleCallRecord'

const CallRecordApi = {
  list: post('social/friend/netcall/list', CallRecordListInfo).takes<{ offset: number }>(),
  /** Deletes all records of calls with one person. */
  delete: post('social/friend/netcall/delete').takes<{ friendId: number }>(),
}

/**
 * Loads past calls. The service then takes all missed ones as seen, so this must wait until the user looks at the list.
 */
async function lookAtCalls(offset: number, signal: AbortSignal): Promise<CallRecordListInfo> {
  const messages = conversationList()
  messages.clearCallRecordDot()
  const calls = await CallRecordApi.list({ offset }, { signal })
  // Until now the service may have called them unseen.
  messages.clearCallRecordDot()
  return calls
}

/** The list of the logged-in user's past calls. */
export class CallRecordListNotifier extends PagedListNotifier<SingleCallRecord> {
  constructor(private readonly session: AbortSignal) {
    super({
      signal: session,
      identity: ({ friendId, createTime }) => [friendId, createTime],
      fetch: async (offset) => {
        const { list, hasMore } = await lookAtCalls(offset, session)
        return { items: list, hasMore }
      },
      log: { loaded: (count) => `加载通话记录成功: ${count}条`, failed: '加载通话记录失败' },
    })
  }

  /** Puts the calls on top that have come since the last load. The user stays where they are in the list. */
  async addNewest(): Promise<void> {
    if (this.state.items.length === 0) return this.reloadChanged()
    const known = new Set(this.state.items.map(this.identity))
    const { list } = await lookAtCalls(0, this.session)
    // Below the first known call may be others that the list hasn't loaded yet: they are not new.
    const count = list.findIndex((record) => known.has(this.identity(record)))
    if (count < 0) return this.reloadChanged()
    for (const record of list.slice(0, count).reverse()) this.prependItem(record)
  }

  async deleteFriendRecords(friendId: number): Promise<void> {
    await CallRecordApi.delete({ friendId }, { signal: this.session })
    this.session.throwIfAborted()
    this.removeItems((record) => record.friendId === friendId)
    log(`删除通话记录成功: ${friendId}`)
  }
}

export const callRecordList = perUser((signal) => new CallRecordListNotifier(signal))
