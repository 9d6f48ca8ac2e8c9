import { callApi } from '~/call/callApi'
import { isVideoPrice } from '~/call/models/NetCallPriceInfo'
import type { CallRequest } from '~/call/public'
import { showPriceSheet } from '~/call/sheets/showPriceSheet'
import { latest } from '~/core/signals'
import { userScope } from '~/core/userScope'
import { pageStack } from '~/navigation/navigation'
import { fetchAhead } from '~/navigation/pages'
import { canCall } from './canCall'
import { createCall } from './createCall'
import { ensureCallPermissions } from './ensureCallPermissions'
import { followOption } from './followOption'
import { isFreeToCall } from './isFreeToCall'

/** Whoever taps again while the prices are on their way sees them once. */
const lastTap = latest()

/** From the prices to the ringing call. It ends without a word when the page on which it began is closed. */
export async function chooseCall(request: CallRequest): Promise<boolean> {
  const { signal } = pageStack.top ?? userScope
  if (!canCall() || !(await isFreeToCall()) || signal.aborted) return false
  const { userId: friendId, media: callType, priceType: netCallPriceType, headPic = '' } = request
  // Why there are no prices, the user has been told by now.
  const question = { callType, friendId, ...(netCallPriceType && { netCallPriceType }) }
  const asking = AbortSignal.any([signal, lastTap.next()])
  const info = await callApi.priceV3(question, { signal: asking }).catch(() => null)
  if (asking.aborted || !info || info.priceList.length === 0) return false
  fetchAhead('/phone-call')
  const option = await showPriceSheet(info.headImg || headPic, info.priceList, signal)
  if (!option || signal.aborted) return false
  const call = async () => {
    const isAllowed = await ensureCallPermissions(isVideoPrice(option), signal)
    if (isAllowed && !signal.aborted && (await isFreeToCall())) await createCall(option, request, signal)
  }
  await followOption(option, friendId, { call, signal })
  return true
}
