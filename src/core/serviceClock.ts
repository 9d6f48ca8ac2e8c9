const SECOND_MS = 1000
const MINUTE_MS = 60_000

/** How far the service's clock is ahead of the phone's. */
let lead = 0
/** The service's time at its last answer, and what `performance.now()` said then; null before the first answer. */
let told: { readonly time: number; readonly at: number } | null = null

/**
 * The present time for everything that is compared with a time of the service's, such as that of a message.
 * The clock of a phone may be days off, and may be set while the app is open.
 */
export function serviceNow(): number {
  const now = Date.now() + lead
  // As much time has passed as `performance.now()` says, or more, since it may stand still while the phone sleeps. If
  // the phone's clock says less, it was set back. The second is for clocks that only run a little apart.
  return told ? Math.max(now, told.time + performance.now() - told.at - SECOND_MS) : now
}

/** Whether the service has told its time. Until then the present time is what the phone's clock says. */
export const knowsServiceTime = (): boolean => told !== null

/**
 * Whether a time cannot be right, since it is yet to come: it was taken from a phone whose clock is ahead. False until
 * the service has told its time.
 */
export const isAheadOfService = (time: number): boolean =>
  knowsServiceTime() && time > serviceNow() + MINUTE_MS

/**
 * Call this when a request leaves, and the function that it gives with the time in the answer, in whole seconds. That
 * time was true at some moment between the two calls. Only where the present time contradicts this it is moved: an answer
 * may take long, and must not put a right clock wrong.
 */
export function askServiceTime(): (time: number) => void {
  const asked = { phone: Date.now(), at: performance.now() }
  return (time) => {
    const phone = Date.now()
    const at = performance.now()
    // The phone's clock may have been set back meanwhile.
    const askedAt = Math.min(asked.phone, phone - (at - asked.at))
    const present = serviceNow() - phone
    // Later answers make up for a clock that is a little slow. One that is a little fast would put a quick answer above
    // its question.
    lead = present > time + SECOND_MS - askedAt ? time - askedAt : Math.max(present, time - phone)
    told = { time: phone + lead, at }
  }
}
