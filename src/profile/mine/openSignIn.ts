import { popupQueue } from '~/navigation/PopupQueue'
import { showSignInPopup } from '~/wallet/public'

/** Opens the daily sign-in at the user's wish. */
export function openSignIn(): void {
  // The same popup may wait in the queue: it would open again after this one.
  popupQueue().remove('sign_in')
  void showSignInPopup()
}
