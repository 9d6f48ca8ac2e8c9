import { callApi } from '~/call/callApi'
import { isVideoPrice, type NetCallPrice } from '~/call/models/NetCallPriceInfo'
import type { CallRequest } from '~/call/public'
import { showPriceSheet } from '~/call/sheets/showPriceSheet'
import { inCallProvider } from '~/core/appState'
import { userScope } from '~/core/userScope'
import { sendInviteMessage } from '~/im/send/sendInviteMessage'
import { handleTouchAction } from '~/navigation/handleTouchAction'
import { pageStack } from '~/navigation/navigation'
import { fetchAhead } from '~/navigation/pages'
import { showToast } from '~/ui/feedback/toast'
import { createCall, IN_CALL } from './createCall'
import { ensureCallPermissions } from './ensureCallPermissions'

/** From the prices to the ringing call. It ends without a word when the page on which it began is closed. */
export async function chooseCall(request: CallRequest): Promise<boolean> {
  if (inCallProvider.state) {
    showToast(IN_CALL)
    return false
  }
  const { signal } = pageStack.top ?? userScope
  const { userId: friendId, media: callType, headPic = '' } = request
  // Why there are no prices, the user has been told by now.
  const info = await callApi.priceV3({ callType, friendId }, { signal }).catch(() => null)
  if (signal.aborted || !info || info.priceList.length === 0) return false
  fetchAhead('/phone-call')
  const option = await showPriceSheet(info.headImg || headPic, info.priceList, signal)
  if (!option || signal.aborted) return false
  await follow(option, request, signal)
  return true
}

/** What the service offers besides a call is an invitation to one, or something else that a tap can open. */
async function follow(option: NetCallPrice, request: CallRequest, signal: AbortSignal): Promise<void> {
  const { action, touchType, touchValue } = option
  if (action === 'Touch' && touchType && touchValue) await handleTouchAction(touchType, touchValue)
  if (action === 'Invite') {
    const outcome = await sendInviteMessage(
      option.callType === 'Video' ? 'VideoCall' : 'VoiceCall',
      request.userId,
    )
    if (outcome !== 'failed' && !signal.aborted) showToast('邀请成功')
  }
  if (action === 'Call' && (await ensureCallPermissions(isVideoPrice(option), signal)) && !signal.aborted) {
    await createCall(option, request, signal)
  }
}
