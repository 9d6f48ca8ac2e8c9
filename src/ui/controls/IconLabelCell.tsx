import { Asset } from '../pictures/Asset'
import { Icon, type IconName } from '../pictures/Icon'

interface Props {
  label: string
  /** The name of a picture of the app. */
  picture: string
  fallback: IconName
}

/** A button with a picture and a word below it. */
export function IconLabelCell({ label, picture, fallback }: Props) {
  return (
    <span
      style={{
        display: 'inline-grid',
        gap: 10,
        justifyItems: 'center',
        color: 'var(--color-text-light)',
        fontSize: 'var(--text-14)',
      }}
    >
      <Asset
        name={picture}
        width={28}
        height={28}
        fallback={<Icon name={fallback} size={28} color="var(--color-icon)" />}
      />
      {label}
    </span>
  )
}
