import { perUser } from '~/core/userScope'
import { post } from '~/net/endpoint'
import { log } from '~/platform/log'
import { PagedListNotifier } from '~/ui/lists/PagedListNotifier'
import { CallRecordListInfo, type SingleCallRecord } from './SingleCallRecord'

const CallRecordApi = {
  list: post('social/friend/netcall/list', CallRecordListInfo).takes<{ offset: number }>(),
  /** Deletes all records of calls with one person. */
  delete: post('social/friend/netcall/delete', undefined, { untoasted: true }).takes<{ friendId: number }>(),
}

/** The list of the logged-in user's past calls. */
export class CallRecordListNotifier extends PagedListNotifier<SingleCallRecord> {
  constructor(private readonly session: AbortSignal) {
    super({
      signal: session,
      identity: ({ friendId, createTime }) => `${friendId} ${createTime}`,
      fetch: async (offset) => {
        const { list, hasMore } = await CallRecordApi.list({ offset }, { signal: session })
        return { items: list, hasMore }
      },
      log: { loaded: (count) => `加载通话记录成功: ${count}条`, failed: '加载通话记录失败' },
    })
  }

  async deleteFriendRecords(friendId: number): Promise<void> {
    await CallRecordApi.delete({ friendId }, { signal: this.session })
    this.session.throwIfAborted()
    this.removeItems((record) => record.friendId === friendId)
    log(`删除通话记录成功: ${friendId}`)
  }
}

export const callRecordList = perUser((signal) => new CallRecordListNotifier(signal))

/** Loads the list of past calls again after a call, if it has been opened before. */
export function reloadCallRecords(): void {
  if (callRecordList.exists() && callRecordList().state.data) void callRecordList().reloadChanged()
}
