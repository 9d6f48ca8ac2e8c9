import { startCallWithPriceSheet } from '~/call/public'
import { userScope } from '~/core/userScope'
import { openPersonalHome } from '~/profile/public'
import { showActionSheet } from '~/ui/dialogs/showActionSheet'
import { errorToMessage } from '~/ui/feedback/errors'
import { showToast } from '~/ui/feedback/toast'
import { PagedListView } from '~/ui/lists/PagedListView'
import { callRecordList } from './CallRecordListNotifier'
import { CallRecordRow } from './CallRecordRow'
import type { SingleCallRecord } from './SingleCallRecord'

export function CallRecordList() {
  return (
    <PagedListView list={callRecordList} empty="暂无通话记录" end={null}>
      {(record) => (
        <CallRecordRow
          record={record}
          onTap={() => openPersonalHome(record.friendId)}
          onCall={() => callBack(record)}
          onLongPress={() => offerToDelete(record)}
        />
      )}
    </PagedListView>
  )
}

const callBack = ({ friendId: userId, friendName: nickname, friendHeadPic: headPic }: SingleCallRecord) =>
  void startCallWithPriceSheet({ userId, nickname, headPic, source: 'CallLog', media: 'All' })

function offerToDelete({ friendId }: SingleCallRecord) {
  const { signal } = userScope
  const remove = async () => {
    try {
      await callRecordList().deleteFriendRecords(friendId)
      showToast('删除成功')
    } catch (error) {
      if (!signal.aborted) showToast(`删除失败: ${errorToMessage(error)}`)
    }
  }
  void showActionSheet([{ text: '删除通话', highlighted: true, action: remove }], {
    showCancel: true,
    signal,
  })
}
