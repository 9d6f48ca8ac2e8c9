import { useState } from 'react'
import { isCallPage, pageStack } from '~/navigation/navigation'
import { useActive } from '~/ui/useShown'
import { useWatch } from '~/ui/useWatch'

/** The policy by which a browser stops what a covered frame plays. Safari, Firefox and older web views have none. */
export const COVERED_MEDIA = 'media-playback-while-not-visible'

function canSilence(): boolean {
  const { featurePolicy } = document as { featurePolicy?: { features(): string[] } }
  return featurePolicy?.features().includes(COVERED_MEDIA) === true
}

/**
 * Whether a call has taken away the web page of a covered sheet, such as a game, which would sound on below the call. It
 * begins anew when the user is back. Web pages that fill the screen stay: people write and pay there.
 */
export function useRemovedByCall(): boolean {
  const covered = !useActive()
  const isBelowCall = useWatch(pageStack, ({ pages }) => isCallPage(pages.at(-1)?.path))
  const [before, setBefore] = useState(false)
  const removed = covered && (before || (isBelowCall && !canSilence()))
  if (removed !== before) setBefore(removed)
  return removed
}
