import { useEffect, useState } from 'react'
import { inCallProvider } from '~/core/appState'
import { pageStack } from '~/navigation/navigation'

/**
 * Whether a call has begun over the page in sight: from the first ring until another page lies over this one, which is
 * the call's own, or the call is over.
 */
export function useCallBegins(): boolean {
  const [begins, setBegins] = useState(false)
  useEffect(() => {
    const stops = [inCallProvider.subscribe(setBegins), pageStack.subscribe(() => setBegins(false))]
    return () => stops.forEach((stop) => void stop())
  }, [])
  return begins
}
