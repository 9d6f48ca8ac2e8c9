import { grayMode } from '~/core/appState'
import { Value } from '~/core/Notifier'
import { perUser } from '~/core/userScope'
import { queueServerNotice } from '~/im/notices/showServerNoticePopup'
import { popupQueue } from '~/navigation/PopupQueue'
import { log } from '~/platform/log'
import { showSignInPopup } from '~/wallet/public'
import type { CommonDialogMsg, HomeInfo } from './HomeInfo'

/** The user has closed the invitation to a verification; another one opens it again. */
export const certGuideClosedProvider = perUser(() => new Value(false))

/**
 * What a newly loaded configuration does to the app. A dialog comes with every load that carries it;
 * everything else acts only when its own value differs from the one before.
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

/** The home page's dialogs name their two buttons the other way round than dialogs that come as events. */
const prepared = (notice: CommonDialogMsg) => ({
  ...notice,
  confirmBtnText: notice.cancelBtnText,
  cancelBtnText: notice.confirmBtnText,
  cancelable: notice.cancelable ?? false,
  clickCancel: !notice.clickCancel,
})
