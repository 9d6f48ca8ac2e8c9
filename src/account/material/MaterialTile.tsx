import { Icon } from '~/ui/pictures/Icon'
import { localPicture } from '~/ui/pictures/localPicture'
import { NetworkImageView } from '~/ui/pictures/NetworkImageView'
import css from './MaterialTile.module.css'

interface ExampleProps {
  label: string
  picture: string
  isFilm?: boolean
  onTap: () => void
}

/** An example of a good picture or film. */
export function MaterialExampleTile({ label, picture, isFilm, onTap }: ExampleProps) {
  return (
    <button type="button" className={css.tile} aria-label={label} onClick={onTap}>
      <NetworkImageView url={picture} height="100%" />
      {isFilm && <PlaySign />}
    </button>
  )
}

interface UploadProps {
  /** The text of the tile while there is no picture. */
  hint: string
  /** The local path of a newly chosen picture; shown in place of the stored one. */
  newPath: string | null
  picture: string
  status: string
  reason: string
  isFilm?: boolean
  onTap: () => void
}

export function MaterialUploadTile({ hint, newPath, picture, status, reason, isFilm, onTap }: UploadProps) {
  const shown = newPath ? localPicture(newPath) : picture
  const state = newPath ? undefined : { Wait: '审核中', Reject: '审核未通过' }[status]
  const refused = !newPath && status === 'Reject'
  return (
    <button
      type="button"
      className={css.tile}
      aria-label={state ? `${hint}，${state}` : hint}
      onClick={onTap}
    >
      {shown ? (
        <NetworkImageView url={shown} height="100%" />
      ) : (
        <span className={css.hint}>
          <Icon name="add" size={30} color="var(--color-icon)" />
          {hint}
        </span>
      )}
      {isFilm && shown && <PlaySign />}
      {state && (
        <span className={css.state} data-refused={refused}>
          {state}
        </span>
      )}
      {refused && reason && <span className={css.reason}>{reason}</span>}
    </button>
  )
}

const PlaySign = () => (
  <span className={css.play}>
    <Icon name="play" size={24} color="var(--white)" />
  </span>
)
