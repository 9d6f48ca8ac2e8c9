import { Icon } from '~/ui/pictures/Icon'
import { NetworkImageView } from '~/ui/pictures/NetworkImageView'
import type { GroupDetail } from '../models/PostGroup'
import css from './CircleHeader.module.css'

/** The circle's picture, blurred, behind the bar and the circle's name. */
export function CircleBackground({ picture }: { picture: string }) {
  return (
    <div className={css.background}>
      {picture && (
        <div className={css.blurred}>
          <NetworkImageView url={picture} height="100%" placeholder="" errorView={null} />
        </div>
      )}
    </div>
  )
}

interface Props {
  group: GroupDetail | null
  name: string
}

/** What a circle is about; scrolls with its posts. */
export function CircleInfo({ group, name }: Props) {
  return (
    <div className={css.info}>
      <div className={css.line}>
        <span className={css.picture}>
          {group?.groupPic ? (
            <NetworkImageView url={group.groupPic} width={70} height={70} />
          ) : (
            <Icon name="people" size={32} />
          )}
        </span>
        <div className={css.names}>
          <h2 className={css.name}>
            <Icon name="people" size={16} />
            <span>{name}</span>
          </h2>
          <p className={css.count}>{group?.postNum ?? 0}条动态</p>
        </div>
      </div>
      {group?.groupDesc && <p className={css.about}>{group.groupDesc}</p>}
    </div>
  )
}
