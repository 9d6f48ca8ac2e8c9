import { useWatch } from '~/ui/useWatch'
import { dismissHomeChatGuide, homeChatGuideVisibleProvider } from '../info/homeChatGuide'
import css from './overlays.module.css'

export function HomeChatGuideBubble() {
  if (!useWatch(homeChatGuideVisibleProvider)) return null
  return (
    <button type="button" className={css.guide} onClick={() => void dismissHomeChatGuide()}>
      点一下和他私聊，开启缘分
    </button>
  )
}
