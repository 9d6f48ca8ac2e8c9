import { moments } from '~/core/moments'
import { TransportError } from '~/net/TransportError'
import { useMoments } from './useMoments'
import { useShown } from './useShown'

/**
 * Loads again what the service was unable to answer (503), with each heartbeat that the service takes. Only the page in
 * front does so: after an outage all users come back at once.
 */
export function useRetryAfterOutage(error: unknown, retry: (() => unknown) | undefined): void {
  const isShown = useShown()
  const isOutage = error instanceof TransportError && error.status === 503
  useMoments([moments.heartbeat], () => isShown && isOutage && retry?.())
}
