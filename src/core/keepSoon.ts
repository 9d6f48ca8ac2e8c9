import { platform } from '~/platform/current'
import { moments } from './moments'
import { throttled } from './throttled'

const KEEP_MS = 500

/**
 * Makes a function that stores what somebody is filling in, soon after each change. What is not stored yet when they
 * leave the app or lose their login is stored at once: the page may not live any longer.
 */
export function keepSoon(store: () => void, page: AbortSignal): () => void {
  let isDue = false
  const keep = () => {
    if (!isDue) return
    isDue = false
    store()
  }
  const later = throttled(keep, KEEP_MS, page)
  platform.lifecycle.subscribe((state) => state === 'hidden' && keep(), { signal: page })
  moments.loginLost.add(keep, { signal: page })
  return () => {
    isDue = true
    later()
  }
}
