import { inCallProvider } from '~/core/appState'
import { showToast } from '~/ui/feedback/toast'

/** Whether the user may begin a call. One who is in another is told so. */
export function isFreeToCall(): boolean {
  if (inCallProvider.state) showToast('正在通话中，请稍后再试')
  return !inCallProvider.state
}
