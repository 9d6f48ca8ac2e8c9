import { BannerCarouselView } from '~/ui/pictures/BannerCarouselView'
import { useWatch } from '~/ui/useWatch'
import { dispatchBannerAction } from '../../actions/dispatchBannerAction'
import type { ChatDetailNotifier } from '../../state/ChatDetailNotifier'

const TURN_MS = 5000
const none: readonly never[] = []

/** The service's small adverts, one at a time. */
export function ChatBannerCarousel({ chat }: { chat: ChatDetailNotifier }) {
  const banners = useWatch(chat, ({ detail }) => detail?.adList ?? none)
  if (banners.length === 0) return null
  return (
    <div style={{ width: 60 }}>
      <BannerCarouselView
        items={banners}
        picture={({ resUrl }) => resUrl}
        name={({ adTitle }) => adTitle || '活动'}
        onTap={dispatchBannerAction}
        height={68}
        radius={10}
        turnAfter={TURN_MS}
      />
    </div>
  )
}
