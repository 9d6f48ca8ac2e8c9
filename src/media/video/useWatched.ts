import { useResting } from '~/ui/useResting'
import { useShown } from '~/ui/useShown'

const UNTOUCHED_MS = 60_000

/**
 * Whether somebody may be watching a film that plays by itself. After a minute without a touch nobody is: a browser
 * keeps the screen on for as long as a large film plays, also a silent one.
 */
export function useWatched(): boolean {
  const isLeftAlone = useResting(UNTOUCHED_MS)
  return useShown() && !isLeftAlone
}
