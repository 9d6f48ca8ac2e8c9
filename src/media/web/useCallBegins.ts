import { useEffect, useState } from 'react'
import { inCallProvider } from '~/core/appState'
import { pageStack } from '~/navigation/navigation'

/**
 * Whether a call has begun while this page is in sight: from the first ring until another page, such as the call's,
 * covers this one, or until the call ends.
 */
export function useCallBegins(): boolean {
  const [begins, setBegins] = useState(false)
  useEffect(() => {
    const stops = [inCallProvider.subscribe(setBegins), pageStack.subscribe(() => setBegins(false))]
    return () => stops.forEach((stop) => void stop())
  }, [])
  return begins
}
