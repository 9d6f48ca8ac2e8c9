import { dayText } from '~/core/calendar'
import { KeyValueStore } from '~/core/KeyValueStore'
import { handleTouchAction } from '~/navigation/handleTouchAction'
import { popupQueue } from '~/navigation/PopupQueue'
import { log } from '~/platform/log'
import { dialogPicture } from '~/ui/dialogs/dialogPicture'
import { showConfirmDialog } from '~/ui/dialogs/showConfirmDialog'
import type { CommonDialogMsgBean } from '../events/noticeEvents'
import { myUserId } from '../userIds'

const teenagerTypes = ['Teenager', 'LiveTeenager']
const verificationTypes = ['RealHeadCheck', 'RealNameCheck']
const noticeKey = () => `last_teenager_dialog_notice_${myUserId() ?? 0}`

const today = (): string => dayText(new Date())

/** Whether the user has been asked today about the lock for children; the question comes once a day. */
const isTeenagerNoticeShownToday = (): boolean => KeyValueStore.current.readString(noticeKey()) === today()

/** Shows a dialog that the service asks for. One of its buttons runs the action: the cancel button if `clickCancel`. */
async function showServerNoticePopup(notice: CommonDialogMsgBean, signal?: AbortSignal): Promise<void> {
  const { touchType, touchValue, title, content, pic, clickCancel } = notice
  const closing = new AbortController()
  const stop = verificationTypes.includes(touchType)
    ? popupQueue().verified.subscribe(() => closing.abort())
    : () => {}
  const answer = await showConfirmDialog(content || ' ', {
    title,
    showTitle: title !== '',
    picture: pic && dialogPicture(pic),
    confirmText: notice.confirmBtnText,
    cancelText: notice.cancelBtnText,
    // Without a button nothing else would close it.
    dismissible: notice.cancelable || !(notice.confirmBtnText || notice.cancelBtnText),
    signal: signal ? AbortSignal.any([signal, closing.signal]) : closing.signal,
    outlivesPage: true,
  })
  stop()
  if (signal?.aborted) return
  if (teenagerTypes.includes(touchType)) {
    await KeyValueStore.current.write(noticeKey(), today())
    log(`已记录青少年弹窗展示日期: ${today()} (userId=${myUserId()})`)
  }
  if (answer === !clickCancel) void handleTouchAction(touchType, touchValue, title)
}

/** Queues the dialog among the popups of the app. */
export function queueServerNotice(notice: CommonDialogMsgBean): void {
  if (!notice.title && !notice.content) return
  if (teenagerTypes.includes(notice.touchType) && isTeenagerNoticeShownToday()) return
  popupQueue().enqueue({ order: 3, show: (signal) => showServerNoticePopup(notice, signal) })
}
