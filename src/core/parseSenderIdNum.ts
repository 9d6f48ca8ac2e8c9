import { parseDecimal } from './json'

/** The user id in a message's sender id: "17" or "app_17". */
export function parseSenderIdNum(senderUserId: string): number | null {
  const whole = parseDecimal(senderUserId)
  if (whole !== null || !senderUserId.includes('_')) return whole
  return parseDecimal(senderUserId.split('_')[1] ?? '')
}
