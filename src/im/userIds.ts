import { parseDecimal } from '~/core/json'
import { readStoredUserId } from '~/core/KeyValueStore'
import { userIdProvider } from '~/core/session'

/** The logged-in user's number. */
export const myUserId = (): number | null => userIdProvider.state ?? readStoredUserId()

/**
 * An instant-messaging id is the user's number, or "<key>_<number>". The rules below agree on these two
 * forms; they differ on ids with more parts, and each caller relies on its own.
 */

/** Whether an id is the own user's. */
export function isMyImUserId(imUserId: string, myId = myUserId()): boolean {
  return myId !== null && (imUserId === String(myId) || imUserId.endsWith(`_${myId}`))
}

/** The user's number in a message's sender id; none in the service's own accounts. */
export function parseSenderIdNum(senderUserId: string): number | null {
  const whole = parseDecimal(senderUserId)
  if (whole !== null || !senderUserId.includes('_')) return whole
  return parseDecimal(senderUserId.split('_')[1] ?? '')
}

const isRobotId = (id: number) => id >= 1_000_000_000 && id <= 1_100_000_000

/** AI companions have numbers of their own range. */
export function isAiRobotUserId(id: string): boolean {
  const number = parseDecimal(id)
  return number !== null && isRobotId(number)
}
