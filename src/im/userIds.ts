import { parseDecimal } from '~/core/json'

/**
 * An instant-messaging id is the user's number, or "<key>_<number>". The rules below agree on these two
 * forms; they differ on ids that have more parts, and each caller relies on its own.
 */

/** Whether an id is the own user's. */
export function isMyImUserId(imUserId: string | null | undefined, myId: number | null): boolean {
  return Boolean(imUserId) && myId !== null && (imUserId === String(myId) || imUserId!.endsWith(`_${myId}`))
}

const isRobotId = (id: number) => id >= 1_000_000_000 && id <= 1_100_000_000

/** AI companions have numbers of their own range. */
export function isAiRobotUserId(id: string): boolean {
  const number = parseDecimal(id)
  return number !== null && isRobotId(number)
}
