import { normalizeCdnUrl } from '~/net/cdn'
import { NetworkImageView } from '~/ui/pictures/NetworkImageView'
import css from './RowAvatar.module.css'

interface Props {
  url: string
  /** The picture of a couple; empty for none. */
  badge: string
  label: string
  onTap: () => void
}

/**
 * A portrait beside a bubble, above the sign of a person that shows until it comes. Each row has one of the
 * same two: as a background it costs next to nothing.
 */
export function RowAvatar({ url, badge, label, onTap }: Props) {
  const portrait = url ? { '--portrait': `url(${JSON.stringify(normalizeCdnUrl(url))})` } : undefined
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
