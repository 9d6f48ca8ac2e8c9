import { PersonRow } from '~/im/views/PersonRow'
import { Asset } from '~/ui/pictures/Asset'
import { AvatarView } from '~/ui/pictures/AvatarView'
import { Icon } from '~/ui/pictures/Icon'
import css from './CloseFriendRow.module.css'
import type { ContactUser } from './ContactUser'

interface Props {
  user: ContactUser
  onTap: () => void
  onLongPress: () => void
  onChat: () => void
}

export function CloseFriendRow({ user, onTap, onLongPress, onChat }: Props) {
  const isOnline = user.onlineStatus === 'Online'
  return (
    <PersonRow
      portrait={
        <span className={css.portrait}>
          <AvatarView url={user.headPic} size={64} radius={18} />
          <span
            className={css.status}
            role="img"
            aria-label={isOnline ? '在线' : '离线'}
            data-online={isOnline}
          />
        </span>
      }
      name={user.nickname}
      level={user.intimateLevel}
      onTap={onTap}
      onLongPress={onLongPress}
      button={
        <button type="button" className={css.chat} onClick={onChat}>
          <Asset
            name="assets/images/mine/icon_eld_chat.png"
            width={16}
            height={16}
            fallback={<Icon name="message" size={16} />}
          />
          私聊
        </button>
      }
    >
      亲密度{user.num}
      <Change by={user.changeNum} />
    </PersonRow>
  )
}

function Change({ by }: { by: number }) {
  if (by === 0) return null
  const up = by > 0
  return (
    <span className={css.change} data-up={up}>
      <Asset
        name={`assets/images/message/icon_intimate_${up ? 'up' : 'down'}.png`}
        width={8}
        label={up ? '上升' : '下降'}
        fallback={<Icon name={up ? 'up' : 'down'} size={8} />}
      />
      {Math.abs(by)}
    </span>
  )
}
