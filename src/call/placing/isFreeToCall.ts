import { isInAnyCall } from '~/core/isInAnyCall'
import { showToast } from '~/ui/feedback/toast'

/** Whether the user may begin a call. If they are already in a call, in whichever window, they are told so. */
export async function isFreeToCall(): Promise<boolean> {
  const isBusy = await isInAnyCall()
  if (isBusy) showToast('正在通话中，请稍后再试')
  return !isBusy
}
