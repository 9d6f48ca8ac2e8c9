import { NetworkImageView } from '~/ui/pictures/NetworkImageView'
import type { ProfileAward } from './EditableProfile'
import css from './ProfileAwardBadge.module.css'

/** Shows the reward for filling in a part of the profile, if the service gives any. */
export function ProfileAwardBadge({ award }: { award: ProfileAward | null | undefined }) {
  if (!award?.awardName) return null
  return (
    <span className={css.badge}>
      {award.awardPic && (
        <NetworkImageView url={award.awardPic} width={17} height={17} placeholder={null} errorView={null} />
      )}
      <span>{award.awardName}</span>
    </span>
  )
}
