import { openRealNameAuth } from '~/account/public'
import { sendInviteMessage } from '~/im/send/sendInviteMessage'
import { showConfirmDialog } from '~/ui/dialogs/showConfirmDialog'
import { showToast } from '~/ui/feedback/toast'
import { Asset } from '~/ui/pictures/Asset'

const picture = <Asset name="assets/images/common/bg_dialog_real_name.png" height={80} fit="contain" />
const kind = (isVideo: boolean) => (isVideo ? '视频' : '音频')

/** Tells the user to prove their name before they call, and leads them there. */
export async function offerOwnVerification(isVideo: boolean, signal: AbortSignal): Promise<void> {
  const agreed = await showConfirmDialog(picture, {
    title: `为保证通话质量，完成实名认证再拨打${kind(isVideo)}电话，交友更放心`,
    confirmText: '立即认证',
    signal,
  })
  if (agreed && !signal.aborted) void openRealNameAuth()
}

/** Tells the user that the other party has not proved their name, and offers to ask them to do so. */
export async function offerPeerVerification(
  isVideo: boolean,
  friendId: number,
  signal: AbortSignal,
): Promise<void> {
  const agreed = await showConfirmDialog(picture, {
    title: `${kind(isVideo)}通话需要实名认证是否邀请她进行实名认证？`,
    confirmText: '邀请实名认证',
    signal,
  })
  if (!agreed) return
  const outcome = await sendInviteMessage('RealName', friendId, isVideo ? 'VideoCall' : 'VoiceCall')
  if (signal.aborted || outcome === 'failed') return
  showToast(outcome === 'known' ? '已邀请实名认证' : '邀请成功')
}
