import { currentEdition } from '~/core/editions'
import { Asset, assetUrl } from '~/ui/pictures/Asset'
import css from './MineVipCard.module.css'
import { mineLook } from './mineLook'
import type { VipInfo } from './UserDetailInfo'

interface Props {
  vip: VipInfo | null
  onTap: () => void
}

export function MineVipCard({ vip, onTap }: Props) {
  const { vipPicture: picture } = mineLook()
  const edition = currentEdition().code
  const ground = (name: string) => ({ backgroundImage: `url(${assetUrl(picture(name))})` })
  if (vip?.opened) {
    return (
      <button
        type="button"
        className={css.member}
        data-edition={edition}
        style={ground('bg_vip_mine_2')}
        onClick={onTap}
      >
        <Asset name={picture('icon_mine_vip_title_2')} label="VIP" height={20} fallback="VIP" />
        <span className={css.detail}>{vip.detail}</span>
        <b className={css.renew}>立即续费</b>
        {edition === 'nolo' && (
          <Asset name={mineLook().picture('icon_mine_right_vip.png')} width={12} height={12} />
        )}
      </button>
    )
  }
  return (
    <button
      type="button"
      className={css.offer}
      data-edition={edition}
      style={ground('bg_vip_mine')}
      onClick={onTap}
    >
      <span className={css.text}>
        <Asset name={picture('icon_mine_vip_title')} label="VIP会员" height={22} fallback="VIP会员" />
        <span className={css.detail}>{vip?.detail || '会员特权：聊天5折、视频8折等'}</span>
      </span>
      <span className={css.open}>立即开通</span>
    </button>
  )
}
