import { Icon } from '~/ui/pictures/Icon'
import { NetworkImageView, type Size } from '~/ui/pictures/NetworkImageView'

interface Props {
  url: string
  width: number
  height: number
  radius?: Size
  className?: string
}

/** The picture of a gift; a parcel when the picture is missing. */
export function GiftPicture(props: Props) {
  const missing = (
    <span style={{ display: 'grid', placeItems: 'center', background: 'var(--color-picture)' }}>
      <Icon name="gift" size={0.5 * props.height} color="var(--color-icon)" />
    </span>
  )
  return <NetworkImageView {...props} fit="contain" errorView={missing} />
}
