import { Asset, assetUrl } from '~/ui/pictures/Asset'
import { Icon } from '~/ui/pictures/Icon'
import css from './RealPersonBanner.module.css'

/** Invites a woman to have her portrait checked. */
export function RealPersonBanner({ onTap }: { onTap: () => void }) {
  return (
    <button
      type="button"
      className={css.banner}
      style={{ backgroundImage: `url(${assetUrl('assets/images/mine/bg_real_img.png')})` }}
      onClick={onTap}
    >
      <Asset
        name="assets/images/mine/icon_real_man_mine.png"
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
