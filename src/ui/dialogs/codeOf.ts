import { layers } from '../layers'
import { codeHasCome, tellOfLostCode } from './tellOfLostCode'

let calls = 0
/** The number of the call for which each piece of code was last given out. */
const givenOut = new WeakMap<object, number>()

/**
 * The code of a sheet or dialog, which is fetched when it is opened; the user is told when it cannot be:
 *
 *     const code = await codeOf(import('./panel/GiftPanel'))
 *     await code?.openGiftPanel(peerId)
 *
 * The sheet opens once, however often the user taps while the code is on its way, and not at all when they have gone on
 * to another page; only what comes by itself may open `anywhere`.
 */
export async function codeOf<T extends object>(
  loading: Promise<T>,
  { anywhere = false } = {},
): Promise<T | null> {
  const call = ++calls
  const { here, state } = layers
  const code = await loading.catch(() => null)
  // At the question for the user's consent there is no page yet.
  if (!anywhere && state.page !== null && here.aborted) return null
  if (!code) {
    void tellOfLostCode()
    return null
  }
  codeHasCome()
  if ((givenOut.get(code) ?? 0) >= call) return null
  givenOut.set(code, calls)
  return code
}
