import { grayMode } from '~/core/appState'
import { Value } from '~/core/Notifier'
import { perUser } from '~/core/userScope'
import { queueServerNotice } from '~/im/notices/queueServerNotice'
import { popupQueue } from '~/navigation/PopupQueue'
import { log } from '~/platform/log'
import { showSignInPopup } from '~/wallet/public'
import type { CommonDialogMsg, HomeInfo } from './HomeInfo'

/** Whether the user has closed the invitation to a verification. A new invitation sets this to false. */
export const certGuideClosedProvider = perUser(() => new Value(false))

/**
 * Does what newly loaded home information asks for. Its dialog is shown after every load that brings one; all else
 * happens only when its value has changed.
 */
export function applyHomeInfo(info: HomeInfo, before: HomeInfo | null): void {
  const { popupMsg, showSignPopup, certGuide } = info
  log(
    `homeInfoAsync change: popupMsg=${popupMsg !== null}, showSignPopup=${showSignPopup}, certGuide=${Boolean(certGuide?.content)}`,
  )
  grayMode().set(info.grayMode)
  if (popupMsg) queueServerNotice(prepared(popupMsg))
  if (showSignPopup && !before?.showSignPopup) {
    popupQueue().enqueue({ order: 4, name: 'sign_in', show: () => showSignInPopup() })
  }
  const isOtherGuide =
    (certGuide?.content ?? '') !== (before?.certGuide?.content ?? '') ||
    (certGuide?.iconUrl ?? '') !== (before?.certGuide?.iconUrl ?? '')
  if (isOtherGuide) certGuideClosedProvider().set(false)
}

/**
 * Swaps the buttons of a dialog: the home information names them the other way round than dialogs that come as events.
 */
const prepared = (notice: CommonDialogMsg) => ({
  ...notice,
  confirmBtnText: notice.cancelBtnText,
  cancelBtnText: notice.confirmBtnText,
  cancelable: notice.cancelable ?? false,
  clickCancel: !notice.clickCancel,
})
