import { perWorld, type World } from '../../world'

const REVIEW_MS = 5000

interface Verdict {
  readonly status: 'Pass' | 'Reject'
  /** Why the review has refused it; "" when it has passed. */
  readonly reason: string
}
const passed: Verdict = { status: 'Pass', reason: '' }

/** The verdict of the next reviews, as a tester has ordered it. */
export const orderedVerdict = perWorld((): { next: Verdict } => ({ next: passed }))

/** Reviews what a user has handed in, after a while. Until then nobody else sees or hears it. */
export function reviewLater(world: World, done: (verdict: Verdict) => void): void {
  setTimeout(() => done(orderedVerdict(world).next), REVIEW_MS).unref()
}

export const refuseReviews = (world: World, reason: string) => {
  orderedVerdict(world).next = reason ? { status: 'Reject', reason } : passed
}

export const reviewHelp = (url: string) => `Reviews of voices, photos and films that users hand in
  they pass after ${REVIEW_MS / 1000} seconds, and say "Wait" until then
  curl -d '{"refuseReviews":"看不清正脸"}' ${url}control     refuses the next ones with that reason; "" lets them pass`
