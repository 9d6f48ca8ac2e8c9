import { parseDecimal, parseInt, parseString } from '~/core/json'
import { ApiError } from '~/net/ApiError'
import { TransportError } from '~/net/TransportError'
import { whyFailed } from '~/ui/feedback/errors'
import { showToast } from '~/ui/feedback/toast'
import { showRechargeFastBottomSheet } from '~/wallet/public'

/** Why a gift was not sent. */
export class GiftRefusal extends Error {
  constructor(
    message: string,
    /** How many coins the user lacks, 0 when the number isn't known; null when the reason is another one. */
    readonly missingCoins: number | null = null,
    /** Whether the coins may be gone all the same: then the gift stands in the chat, to be sent again. */
    readonly mayBePaid = false,
  ) {
    super(message)
    this.name = 'GiftRefusal'
  }
}

const TOO_FEW_COINS = 1001
const MISSING_COINS = 1011

/**
 * Gives why a gift was not sent. Once `here` has aborted, the user only reads that coins are missing: they are sold over
 * the page that needed them, not over the next one or a call.
 */
export function refusalOf(error: unknown, here?: AbortSignal): GiftRefusal {
  const refusal = readRefusal(error)
  return here?.aborted && refusal.missingCoins !== null ? new GiftRefusal('余额不足') : refusal
}

function readRefusal(error: unknown): GiftRefusal {
  if (error instanceof GiftRefusal) return error
  // The answer may have been lost after the coins were taken.
  if (error instanceof TransportError)
    return new GiftRefusal('网络不稳定，礼物可能已送出，请核对金币余额后再试', null, true)
  if (!(error instanceof ApiError)) return new GiftRefusal(whyFailed(error))
  const { code, message, sent, data } = error
  const hint = parseString(data?.goldExpendBubbleContent)
  const hasHint = hint !== '' && parseInt(data?.goldExpendBubbleTime) > 0
  if (hasHint && (code === TOO_FEW_COINS || code === 1010)) return new GiftRefusal(hint)
  if (code === TOO_FEW_COINS) return new GiftRefusal(message, 0)
  if (code === MISSING_COINS) return new GiftRefusal(message, parseDecimal(sent) ?? 0)
  return new GiftRefusal(whyFailed(error))
}

/**
 * Offers coins when the user lacks them, and gives whether the user has paid; otherwise says why the gift was refused.
 */
export async function handleRefusal({ message, missingCoins }: GiftRefusal, prefix = ''): Promise<boolean> {
  if (missingCoins !== null) return showRechargeFastBottomSheet(missingCoins)
  if (message.trim()) showToast(prefix + message)
  return false
}
