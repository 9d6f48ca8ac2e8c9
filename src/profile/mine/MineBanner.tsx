import { nameOfTouchAction } from '~/navigation/nameOfTouchAction'
import { BannerCarouselView } from '~/ui/pictures/BannerCarouselView'
import { mineLook } from './mineLook'
import type { AdInfo } from './UserDetailInfo'

export function MineBanner({ items }: { items: readonly AdInfo[] }) {
  return (
    <BannerCarouselView
      items={items}
      picture={({ resUrl }) => resUrl}
      name={({ touchType }) => nameOfTouchAction(touchType)}
      onTap={({ touchType, touchValue }) => mineLook().openEntry(touchType, touchValue)}
      height="calc(90 / 390 * 100cqw)"
    />
  )
}
