import { logoutLocally } from '~/account/session/logout'
import { connectShell } from '~/core/shell'
import { handleTouchAction } from '~/navigation/handleTouchAction'
import { showConfirmDialog } from '~/ui/dialogs/showConfirmDialog'
import { showErrorToast } from '~/ui/feedback/errors'
import { hideLoadingOverlay } from '~/ui/feedback/loading'
import { showToast } from '~/ui/feedback/toast'

/** What requests and buttons have to tell the user appears in the app's own views. */
export function connectShellToViews(): void {
  connectShell({
    toast: showToast,
    hideLoading: hideLoadingOverlay,
    actionFailed: showErrorToast,
    sessionExpired: (message) => void logoutLocally(message),
    async serverDialog({ touchType, touchValue, picture, cancelText, content, ...options }) {
      const confirmed = await showConfirmDialog(content, {
        ...options,
        picture: picture && (await drawPicture(picture)),
        cancelText: cancelText ?? '',
      })
      if (confirmed) handleTouchAction(touchType, touchValue)
    },
  })
}

/** Few dialogs have one. Whoever has no network reads the text without it. */
async function drawPicture(url: string) {
  const code = await import('~/ui/dialogs/dialogPicture').catch(() => null)
  return code?.dialogPicture(url)
}
