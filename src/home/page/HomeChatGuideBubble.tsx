import { useWatch } from '~/ui/useWatch'
import { dismissHomeChatGuide, homeChatGuideVisibleProvider } from '../info/homeChatGuide'
import { nearbyListProvider } from '../lists/homeLists'
import css from './overlays.module.css'

/** Tells women how to begin a chat. Appears together with the first rows: later it would push them down. */
export function HomeChatGuideBubble() {
  const isWanted = useWatch(homeChatGuideVisibleProvider)
  const hasPeople = useWatch(nearbyListProvider, ({ items }) => items.length > 0)
  if (!isWanted || !hasPeople) return null
  return (
    <button type="button" className={css.guide} onClick={() => void dismissHomeChatGuide()}>
      点一下和他私聊，开启缘分
    </button>
  )
}
