import { handleTouchAction } from '~/navigation/handleTouchAction'
import { BannerCarouselView } from '~/ui/pictures/BannerCarouselView'
import { useWatch } from '~/ui/useWatch'
import { postSquare, type SquareTab } from '../state/PostSquareNotifier'
import { HotTopicStrip } from './HotTopicStrip'
import css from './SquareHeader.module.css'

/** The adverts and circles above the posts. */
export function SquareHeader({ tab }: { tab: SquareTab }) {
  const { adList, groups } = useWatch(postSquare)
  return (
    <div className={css.header}>
      {adList.length > 0 && (
        <div className={css.banners}>
          <BannerCarouselView
            items={adList}
            picture={({ resUrl }) => resUrl}
            name={({ adTitle }) => adTitle || '活动'}
            onTap={({ touchType, touchValue, adTitle }) => handleTouchAction(touchType, touchValue, adTitle)}
            height={90}
            radius={14}
            turnAfter={3000}
          />
        </div>
      )}
      {tab === 'hot' && groups.length > 0 && <HotTopicStrip groups={groups} />}
    </div>
  )
}
