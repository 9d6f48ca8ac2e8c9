/** The longest time that an answer can be under way. */
const ANSWER_MS = 30_000

/** How far the service's clock is ahead of the phone's. */
let lead = 0

/**
 * Takes up a time that the service has just told. Answers take some time to arrive, so the one that shows the service's
 * clock furthest ahead is the most exact. An answer more than `ANSWER_MS` behind means that the phone's clock was set.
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
