import { useResting } from '~/ui/useResting'

const UNTOUCHED_MS = 60_000

/**
 * Whether nobody can still be watching a film that plays by itself: the phone has been left alone for a minute longer
 * than the whole film takes. The film then pauses, since a browser keeps the screen on for as long as a large film
 * plays, even a silent one.
 */
export const useLeftAlone = (durationMs: number): boolean => useResting(UNTOUCHED_MS + durationMs)
