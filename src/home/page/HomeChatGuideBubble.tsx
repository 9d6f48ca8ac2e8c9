import { useState } from 'react'
import { useWatch } from '~/ui/useWatch'
import { dismissHomeChatGuide, homeChatGuideVisibleProvider } from '../info/homeChatGuide'
import { nearbyListProvider } from '../lists/homeLists'
import css from './overlays.module.css'

/**
 * Tells women how to begin a chat. Appears together with the first rows, and leaves its place free until the list begins
 * anew: otherwise the rows would move under the user's finger.
 */
export function HomeChatGuideBubble() {
  const isWanted = useWatch(homeChatGuideVisibleProvider)
  const hasPeople = useWatch(nearbyListProvider, ({ items }) => items.length > 0)
  const beginnings = useWatch(nearbyListProvider, ({ data }) => data?.beginnings)
  const [shownAt, setShownAt] = useState<number>()
  if (isWanted && hasPeople && shownAt !== beginnings) setShownAt(beginnings)
  if (!hasPeople || (!isWanted && shownAt !== beginnings)) return null
  return (
    // What is inert isn't part of the launch picture either: after the next start the place is gone.
    <button type="button" className={css.guide} inert={!isWanted} onClick={() => void dismissHomeChatGuide()}>
      点一下和他私聊，开启缘分
    </button>
  )
}
