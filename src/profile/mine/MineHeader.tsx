import { openAuthCenter } from '~/account/public'
import { openEditProfile } from '~/profile/public'
import { parseHexColorOrGrey } from '~/ui/helpers/colors'
import { Asset } from '~/ui/pictures/Asset'
import { AvatarView } from '~/ui/pictures/AvatarView'
import { Icon } from '~/ui/pictures/Icon'
import { NetworkImageView } from '~/ui/pictures/NetworkImageView'
import css from './MineHeader.module.css'
import { openOwnHome } from './openOwnHome'
import type { UserBasic } from './UserDetailInfo'

export function MineHeader({ user }: { user: UserBasic | null }) {
  const { userId = '', nickname = '', headPic = '', nickColor = '' } = user ?? {}
  return (
    <header className={css.header}>
      <div className={css.ground} aria-hidden="true">
        <NetworkImageView url={headPic} height="100%" className={css.blurred} errorView={null} eager />
      </div>
      <button type="button" className={css.avatar} aria-label="我的主页" onClick={() => openOwnHome(userId)}>
        <AvatarView url={headPic} size={80} />
      </button>
      <button type="button" className={css.edit} onClick={() => void openEditProfile()}>
        <Asset
          name="assets/images/mine/icon_mine_red_package.png"
          width={24}
          height={24}
          fallback={<Icon name="edit" size={18} />}
        />
        编辑资料
      </button>
      <div className={css.names}>
        <h1 className={css.name} style={{ color: parseHexColorOrGrey(nickColor) }}>
          {nickname}
        </h1>
        {!(user?.headRealPeople && user.realName) && (
          <button type="button" className={css.certificate} onClick={() => void openAuthCenter()}>
            <Asset
              name="assets/images/mine/icon_mine_certificate.png"
              label="去认证"
              width={54}
              height={20}
              fallback="去认证"
            />
          </button>
        )}
      </div>
      <p className={css.id}>ID {userId}</p>
    </header>
  )
}
