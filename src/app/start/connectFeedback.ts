import { logoutLocally } from '~/account/session/logout'
import { onGuardedFailure } from '~/core/guarded'
import { registerFeedback } from '~/net/feedback'
import { showConfirmDialog } from '~/ui/dialogs/showConfirmDialog'
import { showErrorToast } from '~/ui/feedback/errors'
import { hideLoadingOverlay } from '~/ui/feedback/loading'
import { showToast } from '~/ui/feedback/toast'

/** Gives requests and buttons a voice: what they have to tell the user appears in the app's own views. */
export function connectFeedback(): void {
  onGuardedFailure(showErrorToast)
  registerFeedback({
    toast: showToast,
    hideLoading: hideLoadingOverlay,
    async serverDialog({ touchType, touchValue, picture, cancelText, content, ...options }) {
      const confirmed = await showConfirmDialog(content, {
        ...options,
        pictureUrl: picture ?? undefined,
        cancelText: cancelText ?? '',
      })
      if (!confirmed || !touchType) return
      const { handleTouchAction } = await import('~/navigation/handleTouchAction')
      void handleTouchAction(touchType, touchValue)
    },
    sessionExpired: (message) => void logoutLocally(message),
  })
}
