import { Icon } from '~/ui/pictures/Icon'
import { NetworkImageView } from '~/ui/pictures/NetworkImageView'

interface Props {
  url: string
  size: number
}

/** The picture of a story on a card. */
export function StoryCover({ url, size }: Props) {
  const sign = (
    <span style={{ display: 'grid', placeItems: 'center', background: 'var(--color-field)' }}>
      <Icon name="speaker" size={0.4 * size} color="var(--color-primary)" />
    </span>
  )
  return (
    <NetworkImageView
      url={url}
      width={size}
      height={size}
      radius="var(--radius-12)"
      placeholder={sign}
      errorView={sign}
    />
  )
}
