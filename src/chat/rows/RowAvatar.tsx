import { normalizeCdnUrl } from '~/net/cdn'
import { NetworkImageView } from '~/ui/pictures/NetworkImageView'
import { useLoadedPicture } from '~/ui/pictures/useLoadedPicture'
import css from './RowAvatar.module.css'

interface Props {
  url: string
  /** The address of a couple's badge; "" for none. */
  badge: string
  label: string
  onTap: () => void
}

/**
 * The portrait beside a bubble. It is a CSS background, over an icon that is seen until the portrait has loaded. All
 * rows have one of the same two portraits, and an image element in each row would slow down scrolling.
 */
export function RowAvatar({ url, badge, label, onTap }: Props) {
  const picture = useLoadedPicture(normalizeCdnUrl(url))
  const portrait = picture ? { '--portrait': `url(${JSON.stringify(picture)})` } : undefined
  return (
    <button
      type="button"
      className={badge ? css.withBadge : css.avatar}
      style={portrait as React.CSSProperties}
      aria-label={label}
      onClick={onTap}
    >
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
