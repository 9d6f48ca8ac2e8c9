/** No answer is under way for longer. */
const ANSWER_MS = 30_000

/** How far the service's clock is ahead of the phone's. */
let lead = 0

/**
 * The service has told its time, some way back: the answer that shows it furthest ahead was the quickest. One
 * that lies further behind than any way explains tells that the phone's clock is wrong, or has been set.
 */
export function setServiceTime(time: number): void {
  const told = time - Date.now()
  if (told > lead || told < lead - ANSWER_MS) lead = told
}

/**
 * The present time for everything that is compared with a time of the service's, such as that of a message.
 * The clock of a phone may be days off.
 */
export const serviceNow = (): number => Date.now() + lead
