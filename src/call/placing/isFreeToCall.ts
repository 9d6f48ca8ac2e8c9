import { isInAnyCall } from '~/call/state/MediaInterruptHub'
import { showToast } from '~/ui/feedback/toast'

/** Whether the user may begin a call. One who is in another is told so, whichever window it is in. */
export async function isFreeToCall(): Promise<boolean> {
  const isBusy = await isInAnyCall()
  if (isBusy) showToast('正在通话中，请稍后再试')
  return !isBusy
}
