import { showToast } from '../feedback/toast'

/**
 * The code of a sheet or dialog, which is fetched when it is opened; the user is told when it cannot be:
 *
 *     const code = await codeOf(import('./panel/GiftPanel'))
 *     await code?.openGiftPanel(peerId)
 */
export async function codeOf<T>(loading: Promise<T>): Promise<T | null> {
  const code = await loading.catch(() => null)
  if (!code) showToast('网络连接失败，请检查网络')
  return code
}
