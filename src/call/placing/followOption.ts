import type { NetCallPrice } from '~/call/models/NetCallPriceInfo'
import { sendInviteMessage } from '~/im/send/sendInviteMessage'
import { handleTouchAction } from '~/navigation/handleTouchAction'
import { showToast } from '~/ui/feedback/toast'

/** Does what an option offers: a call, an invitation to one, or something else that a tap can open. */
export async function followOption(
  { action, touchType, touchValue, callType }: NetCallPrice,
  userId: number,
  { call, signal }: { call: () => unknown; signal: AbortSignal },
): Promise<void> {
  if (action === 'Touch' && touchType && touchValue) await handleTouchAction(touchType, touchValue)
  if (action === 'Invite') {
    const kind = callType === 'Video' ? 'VideoCall' : 'VoiceCall'
    const outcome = await sendInviteMessage(kind, userId)
    if (outcome !== 'failed' && !signal.aborted) showToast(outcome === 'known' ? '已邀请对方' : '邀请成功')
  }
  if (action === 'Call') await call()
}
