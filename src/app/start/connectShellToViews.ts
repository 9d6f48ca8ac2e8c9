import { logoutLocally } from '~/account/session/logout'
import { connectShell } from '~/core/shell'
import { handleTouchAction } from '~/navigation/handleTouchAction'
import { showConfirmDialog } from '~/ui/dialogs/showConfirmDialog'
import { tellFailure } from '~/ui/feedback/errors'
import { showToast } from '~/ui/feedback/toast'

/** Connects the messages of requests and buttons with the app's own views. */
export function connectShellToViews(): void {
  connectShell({
    toast: showToast,
    actionFailed: (error) => tellFailure(error),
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

/** Draws the picture of a dialog, which few have. Without a network the user reads the text alone. */
async function drawPicture(url: string) {
  const code = await import('~/ui/dialogs/dialogPicture').catch(() => null)
  return code?.dialogPicture(url)
}
