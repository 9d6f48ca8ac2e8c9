import { moments } from '~/core/moments'
import { retryOutage } from '~/net/toldFailures'
import { useMoments } from './useMoments'
import { useShown } from './useShown'

/**
 * Loads again what the service was unable to answer, with each heartbeat that the service takes. Only the page in front
 * does so: after an outage all users come back at once.
 */
export function useRetryAfterOutage(error: unknown, retry: () => unknown): void {
  const isShown = useShown()
  useMoments([moments.heartbeat], () => isShown && retryOutage(error, retry))
}
