import { Asset, assetUrl } from '~/ui/pictures/Asset'
import { Icon } from '~/ui/pictures/Icon'
import { mineLook } from './mineLook'
import css from './RealPersonBanner.module.css'

/** The invitation for women to have their portraits checked. */
export function RealPersonBanner({ onTap }: { onTap: () => void }) {
  const { picture, faceCheckGround } = mineLook()
  return (
    <button
      type="button"
      className={css.banner}
      style={{ backgroundImage: `url(${assetUrl(picture(faceCheckGround))})` }}
      onClick={onTap}
    >
      <Asset
        name={picture('icon_real_man_mine.png')}
        width={24}
        height={24}
        fallback={<Icon name="person" />}
      />
      <b className={css.title}>真人认证</b>
      <span className={css.note}>更受欢迎</span>
      <span className={css.go}>去认证</span>
    </button>
  )
}
