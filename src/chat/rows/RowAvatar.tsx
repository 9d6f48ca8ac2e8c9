import { Icon } from '~/ui/pictures/Icon'
import { NetworkImageView } from '~/ui/pictures/NetworkImageView'
import css from './RowAvatar.module.css'

interface Props {
  url: string
  /** The picture of a couple; empty for none. */
  badge: string
  label: string
  onTap: () => void
}

export function RowAvatar({ url, badge, label, onTap }: Props) {
  return (
    <button type="button" className={badge ? css.withBadge : css.avatar} aria-label={label} onClick={onTap}>
      <NetworkImageView url={url} width={40} height={40} radius={8} placeholder={person} errorView={person} />
      {badge && (
        <NetworkImageView
          url={badge}
          width={50}
          height={14}
          fit="contain"
          placeholder={null}
          className={css.badge}
        />
      )}
    </button>
  )
}

const person = (
  <span className={css.person}>
    <Icon name="person" size={24} color="#BDBDBD" />
  </span>
)
