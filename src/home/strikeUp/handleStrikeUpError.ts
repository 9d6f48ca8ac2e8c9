import { parseJsonMap, parseString } from '~/core/json'
import { ApiError } from '~/net/ApiError'
import { TransportError } from '~/net/TransportError'
import { tellFailure } from '~/ui/feedback/errors'
import { showRechargeFastBottomSheet, showVipCenterSheet } from '~/wallet/public'

/** The codes with which the service refuses a greeting until the user buys coins. */
const NO_BALANCE = [1001, 1011]
const VIP_ONLY = 1010

/**
 * Leads the user to what they have to buy first, or says why the greeting has failed. `isHere` is false once they have
 * gone on to another page: there they only read of it, and nothing is sold to them.
 */
export function handleStrikeUpError(error: unknown, otherwise: string, isHere: boolean): void {
  if (isHere && error instanceof ApiError && NO_BALANCE.includes(error.code)) {
    void showRechargeFastBottomSheet(0, '余额不足')
  } else if (isHere && error instanceof ApiError && error.code === VIP_ONLY) {
    // The privilege that the user was missing, and where, stands in the error's data, or as JSON in its message.
    const origin = parseJsonMap(error.sent) ?? error.data
    void showVipCenterSheet({
      targetIndex: parseString(origin?.type),
      type: parseString(origin?.triggerType),
    })
  } else tellFailure(error, error instanceof TransportError ? '' : otherwise)
}
