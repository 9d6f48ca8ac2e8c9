import { callProvider } from '~/call/state/CallProvider'
import { handleTouchAction } from '~/navigation/handleTouchAction'
import { LottieView } from '~/ui/motion/LottieView'
import { BannerCarouselView } from '~/ui/pictures/BannerCarouselView'
import { Icon } from '~/ui/pictures/Icon'
import { useWatch } from '~/ui/useWatch'
import css from './CallEntries.module.css'

/** The buttons beside the messages of a call: a gift for the other party, and the service's adverts. */
export function CallEntries({ onGift }: { onGift: () => void }) {
  const banners = useWatch(callProvider, (call) => call.callInfo?.adList ?? [])
  return (
    <div className={css.entries}>
      <button type="button" aria-label="送礼物" onClick={onGift}>
        <LottieView
          name="assets/json/ani_call_gift.json"
          width={60}
          height={60}
          restless
          fallback={
            <span className={css.gift}>
              <Icon name="gift" size={28} />
            </span>
          }
        />
      </button>
      <div className={css.banners}>
        <BannerCarouselView
          items={banners}
          picture={({ resUrl }) => resUrl}
          name={() => '活动详情'}
          height={68}
          turnAfter={5000}
          onTap={({ touchType, touchValue }) => {
            if (touchType.trim() && touchValue.trim()) handleTouchAction(touchType, touchValue, '活动详情')
          }}
        />
      </div>
    </div>
  )
}
