import { logoutLocally } from '~/account/session/logout'
import { connectShell } from '~/core/shell'
import { handleTouchAction } from '~/navigation/handleTouchAction'
import { showConfirmDialog } from '~/ui/dialogs/showConfirmDialog'
import { showErrorToast } from '~/ui/feedback/errors'
import { hideLoadingOverlay } from '~/ui/feedback/loading'
import { showToast } from '~/ui/feedback/toast'

/** Gives requests and buttons a voice: what they have to tell the user appears in the app's own views. */
export function connectVoice(): void {
  connectShell({
    toast: showToast,
    hideLoading: hideLoadingOverlay,
    actionFailed: showErrorToast,
    sessionExpired: (message) => void logoutLocally(message),
    async serverDialog({ touchType, touchValue, picture, cancelText, content, ...options }) {
      const confirmed = await showConfirmDialog(content, {
        ...options,
        pictureUrl: picture ?? undefined,
        cancelText: cancelText ?? '',
      })
      if (confirmed && touchType) handleTouchAction(touchType, touchValue)
    },
  })
}
