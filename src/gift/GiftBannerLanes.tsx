import { useEffect, useState } from 'react'
import { useWatch } from '~/ui/useWatch'
import { ComboSendBar } from './banner/ComboSendBar'
import { GiftLanes } from './banner/GiftLanes'
import css from './GiftBannerLanes.module.css'
import { giftEvents } from './giftEvents'

/**
 * Tells of gifts in a call, over the lower half of the page; touches go through. `raised` lifts the banners above the
 * open gift panel.
 */
export function GiftBannerLanes({ raised }: { raised: boolean }) {
  const [lanes] = useState(() => new GiftLanes())
  const { top, bottom } = useWatch(lanes)
  useEffect(() => {
    const shown = new AbortController()
    giftEvents.listen({ SendGiftStream: lanes.offer }, { signal: shown.signal })
    return () => {
      shown.abort()
      lanes.stop()
    }
  }, [lanes])
  return (
    <div className={css.lanes} data-raised={raised}>
      <div className={css.top}>{top && <ComboSendBar key={top.id} banner={top} />}</div>
      <div className={css.bottom}>{bottom && <ComboSendBar key={bottom.id} banner={bottom} />}</div>
    </div>
  )
}
