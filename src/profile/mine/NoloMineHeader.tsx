import { openAuthCenter } from '~/account/public'
import { parseNickColor } from '~/home/cards/cardTexts'
import { openEditProfile } from '~/profile/public'
import { Asset } from '~/ui/pictures/Asset'
import { AvatarView } from '~/ui/pictures/AvatarView'
import { Icon } from '~/ui/pictures/Icon'
import { mineLook } from './mineLook'
import css from './NoloMineHeader.module.css'
import { openOwnHome } from './openOwnHome'
import type { UserBasic } from './UserDetailInfo'

interface Props {
  user: UserBasic | null
  isMember: boolean
}

export function NoloMineHeader({ user, isMember }: Props) {
  const { picture } = mineLook()
  return (
    <header className={css.header}>
      <Asset name={picture('bg_main_top.webp')} className={css.ground} />
      <button
        type="button"
        className={css.avatar}
        aria-label="我的主页"
        onClick={() => openOwnHome(user?.userId)}
      >
        <AvatarView url={user?.headPic ?? ''} size={78} />
      </button>
      <div className={css.names}>
        <h1 className={css.name} style={{ color: parseNickColor(user?.nickColor ?? '') }}>
          {user?.nickname}
        </h1>
        <p className={css.id}>
          <span>ID {user?.userId}</span>
          {isMember && (
            <Asset name="packages/brand_nolo/assets/images/common/icon_vip.png" label="VIP" height={15} />
          )}
          {!(user?.headRealPeople && user.realName) && (
            <button type="button" className={css.certificate} onClick={() => void openAuthCenter()}>
              <Asset
                name={picture('icon_mine_certificate.png')}
                label="去认证"
                height={15}
                fallback="去认证"
              />
            </button>
          )}
        </p>
      </div>
      <button type="button" className={css.edit} onClick={() => void openEditProfile()}>
        <Asset
          name={picture('icon_mine_red_package.png')}
          width={20}
          height={20}
          fallback={<Icon name="edit" size={18} />}
        />
        编辑资料
      </button>
    </header>
  )
}
