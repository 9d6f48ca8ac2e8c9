import { ApiError } from '~/net/ApiError'
import { showToast } from '~/ui/feedback/toast'
import { showRechargeFastBottomSheet } from '~/wallet/public'

const TOO_FEW_COINS = [2002, 2022]

/** Sells coins where the service has refused a call for want of them. False when that was not the reason. */
export async function offerCoins(error: unknown): Promise<boolean> {
  if (!(error instanceof ApiError) || !TOO_FEW_COINS.includes(error.code)) return false
  showToast('余额不足')
  await showRechargeFastBottomSheet()
  return true
}
