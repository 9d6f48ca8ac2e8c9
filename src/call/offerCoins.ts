import { ApiError } from '~/net/ApiError'
import { showRechargeFastBottomSheet } from '~/wallet/public'

const TOO_FEW_COINS = [2002, 2022]

/**
 * Offers coins when the service has refused a call because the user has too few. False when the refusal had another
 * reason.
 */
export async function offerCoins(error: unknown): Promise<boolean> {
  if (!(error instanceof ApiError) || !TOO_FEW_COINS.includes(error.code)) return false
  await showRechargeFastBottomSheet(0, '余额不足')
  return true
}
