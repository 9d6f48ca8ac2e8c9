import { parseDecimal } from '~/core/json'
import { readStoredUserId } from '~/core/KeyValueStore'
import { userIdProvider } from '~/core/session'

/** The logged-in user's number. */
export const myUserId = (): number | null => userIdProvider.state ?? readStoredUserId()

/**
 * A messaging id is the user's number, or "<key>_<number>". The functions below agree on these two forms; they differ
 * on ids with more parts, and each caller relies on its own.
 */

/** Whether a messaging id is the logged-in user's. */
export function isMyImUserId(imUserId: string, myId = myUserId()): boolean {
  return myId !== null && (imUserId === String(myId) || imUserId.endsWith(`_${myId}`))
}

/** The number in a message's sender id; null for the service's own accounts. */
export function parseSenderIdNum(senderUserId: string): number | null {
  const whole = parseDecimal(senderUserId)
  if (whole !== null || !senderUserId.includes('_')) return whole
  return parseDecimal(senderUserId.split('_')[1] ?? '')
}

const isRobotId = (id: number) => id >= 1_000_000_000 && id <= 1_100_000_000

/** Whether an id belongs to an AI companion, which have a range of numbers for themselves. */
export function isAiRobotUserId(id: string): boolean {
  const number = parseDecimal(id)
  return number !== null && isRobotId(number)
}
