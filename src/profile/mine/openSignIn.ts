import { popupQueue } from '~/navigation/PopupQueue'
import { showSignInPopup } from '~/wallet/public'

/** Opens the daily sign-in after a tap. */
export function openSignIn(): void {
  // The same popup may still wait in the queue; it would open once more after this one.
  popupQueue().remove('sign_in')
  void showSignInPopup()
}
