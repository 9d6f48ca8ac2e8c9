import type { ChatUser } from '~/im/models/ChatUser'
import { AvatarView } from '~/ui/pictures/AvatarView'
import { NetworkImageView } from '~/ui/pictures/NetworkImageView'
import css from './CpPartnerAvatar.module.css'

/** The portrait of one of two close friends, with the badge that marks the pair. */
export function CpPartnerAvatar({ user, size }: { user: ChatUser; size: number }) {
  return (
    <span className={css.avatar}>
      <AvatarView url={user.headPic} size={size} radius={size / 4} />
      {user.cpIcon && (
        <NetworkImageView url={user.cpIcon} className={css.sign} placeholder={null} errorView={null} />
      )}
    </span>
  )
}
