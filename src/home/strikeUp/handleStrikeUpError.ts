import { parseJsonMap, parseString } from '~/core/json'
import { ApiError } from '~/net/ApiError'
import { showToast } from '~/ui/feedback/toast'
import { openRecharge, openVipCenter } from '~/wallet/public'

/** What the server wants before it lets a greeting through. */
const NO_BALANCE = [1001, 1011]
const VIP_ONLY = 1010

/** Whether the failure leads to a page where the user can do something about it. */
export const isPayGate = (error: unknown): error is ApiError =>
  error instanceof ApiError && (error.code === VIP_ONLY || NO_BALANCE.includes(error.code))

export function handleStrikeUpError(error: unknown, otherwise = '搭讪失败'): void {
  if (!isPayGate(error)) {
    showToast((error instanceof ApiError && error.message.trim()) || otherwise)
  } else if (error.code === VIP_ONLY) {
    // Which greeting it was stands in the data, or in a message that is no text for people.
    const origin = parseJsonMap(error.message) ?? error.data
    void openVipCenter({ triggerType: parseString(origin?.triggerType) })
  } else {
    showToast('余额不足')
    void openRecharge()
  }
}
