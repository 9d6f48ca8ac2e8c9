import { useEffect, useRef } from 'react'
import { startCallWithPriceSheet } from '~/call/public'
import { moments } from '~/core/moments'
import { unawaited } from '~/core/signals'
import { userScope } from '~/core/userScope'
import { eventBus } from '~/im/events/eventBus'
import { type ChatMessage, contentOf } from '~/im/models/ChatMessage'
import { log } from '~/platform/log'
import { openPersonalHome } from '~/profile/public'
import { showActionSheet } from '~/ui/dialogs/showActionSheet'
import { tellFailure } from '~/ui/feedback/errors'
import { showToast } from '~/ui/feedback/toast'
import { PagedListView } from '~/ui/lists/PagedListView'
import { LoadingIndicatorView } from '~/ui/motion/LoadingIndicatorView'
import { useShown } from '~/ui/useShown'
import { useWatch } from '~/ui/useWatch'
import { callRecordList } from './CallRecordListNotifier'
import { CallRecordRow } from './CallRecordRow'
import type { SingleCallRecord } from './SingleCallRecord'

/**
 * The list of past calls, which loads only before the user's eyes: the service takes all calls as seen then, and nothing
 * would tell of a missed one any more. `selected` is false while another sub tab is shown.
 */
export function CallRecordList({ selected = true }: { selected?: boolean }) {
  const isShown = useShown() && selected
  const isOpened = useRef(false)
  useEffect(() => {
    if (!selected) isOpened.current = false
    if (!isShown) return
    if (isOpened.current) addNewest()
    else void callRecordList().reload()
    isOpened.current = true
    const seen = new AbortController()
    const options = { signal: seen.signal }
    const takeRecord = (message: ChatMessage) => {
      // Without a bill the line is lost, and the calls can't be loaded either.
      if (contentOf(message, 'PhoneRecord')?.needRefresh === false) addNewest()
    }
    eventBus.subscribe('messageSend', takeRecord, options)
    // Without a line the phone hears of no call that it misses, and can't load them.
    moments.networkBack.add(addNewest, options)
    return () => seen.abort()
  }, [selected, isShown])

  // The view of the list would load it by itself: at first, and after a failure.
  const wantsLoad = useWatch(
    callRecordList,
    ({ items, action, failed }) => items.length === 0 && (failed || action === null),
  )
  if (wantsLoad && !isShown) return <LoadingIndicatorView />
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

const addNewest = () =>
  unawaited(callRecordList().addNewest(), (error) => log.error('加载通话记录失败', error))

const callBack = ({ friendId: userId, friendName: nickname, friendHeadPic: headPic }: SingleCallRecord) =>
  void startCallWithPriceSheet({ userId, nickname, headPic, source: 'CallLog', media: 'All' })

function offerToDelete({ friendId }: SingleCallRecord) {
  const { signal } = userScope
  const remove = async () => {
    try {
      await callRecordList().deleteFriendRecords(friendId)
      showToast('删除成功')
    } catch (error) {
      tellFailure(error, '删除失败: ', signal)
    }
  }
  void showActionSheet([{ text: '删除通话', highlighted: true, action: remove }], {
    showCancel: true,
    signal,
  })
}
