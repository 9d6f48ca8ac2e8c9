import { callApi } from '~/call/callApi'
import { isVideoPrice } from '~/call/models/NetCallPriceInfo'
import type { CallRequest } from '~/call/public'
import { showPriceSheet } from '~/call/sheets/showPriceSheet'
import { userScope } from '~/core/userScope'
import { pageStack } from '~/navigation/navigation'
import { fetchAhead } from '~/navigation/pages'
import { tellWhileSlow } from '~/ui/feedback/tellWhileSlow'
import { showToast } from '~/ui/feedback/toast'
import { guardedHere } from '~/ui/guardedHere'
import { canCall } from './canCall'
import { createCall } from './createCall'
import { ensureCallPermissions } from './ensureCallPermissions'
import { followOption } from './followOption'
import { isFreeToCall } from './isFreeToCall'
import { PLACING } from './tellWhilePlacing'

/** The pages on which the user has called somebody and the service has not answered yet. */
const placing = new WeakSet<AbortSignal>()

/** Shows what it costs to call somebody, and gives what the user chooses. A second tap does nothing meanwhile. */
const choosePrice = guardedHere(async (here, page: AbortSignal, request: CallRequest) => {
  if (!canCall() || !(await isFreeToCall()) || here.aborted) return
  // The first call may ring already, and a second one would end it.
  if (placing.has(page)) return showToast(PLACING)
  const { userId: friendId, media: callType, priceType: netCallPriceType, headPic = '' } = request
  const question = { callType, friendId, ...(netCallPriceType && { netCallPriceType }) }
  const load = (signal: AbortSignal) => callApi.priceV3(question, { signal })
  const prices = await tellWhileSlow(load(here), here)
  here.throwIfAborted()
  if (prices.priceList.length === 0) return
  fetchAhead('/phone-call')
  return showPriceSheet({ headImage: prices.headImg || headPic, prices, load }, page)
})

/**
 * Shows the prices and places the call that the user chooses. Ends without a word when the page on which it began is
 * closed.
 */
export async function chooseCall(request: CallRequest): Promise<boolean> {
  const { signal } = pageStack.top ?? userScope
  const option = await choosePrice(signal, request)
  if (!option || signal.aborted) return false
  const call = async () => {
    const isAllowed = await ensureCallPermissions(isVideoPrice(option), signal)
    // Whoever taps again while the system asks for the microphone calls once.
    if (!isAllowed || signal.aborted || !(await isFreeToCall()) || placing.has(signal)) return
    placing.add(signal)
    await createCall(option, request, signal).finally(() => placing.delete(signal))
  }
  await followOption(option, request.userId, { call, signal })
  return true
}
