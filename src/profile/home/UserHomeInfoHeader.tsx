import { AvatarView } from '~/ui/pictures/AvatarView'
import { makerOf, type PersonalInfo } from './PersonalInfo'
import { UserHomeBadges } from './UserHomeBadges'
import css from './UserHomeInfoHeader.module.css'
import { userHomeSubLine } from './userHomeFacts'

/** Name, badges, a line of facts and the portrait. */
export function UserHomeInfoHeader({ detail }: { detail: PersonalInfo }) {
  const subLine = userHomeSubLine(detail)
  const maker = makerOf(detail)
  return (
    <header className={css.block}>
      <div className={css.names}>
        <h1 className={css.name}>{detail.nickname}</h1>
        <UserHomeBadges detail={detail} />
      </div>
      {subLine && <p className={css.line}>{subLine}</p>}
      {maker && <p className={css.maker}>{maker}</p>}
      <div className={css.avatar}>
        <AvatarView url={detail.headPic} size={76} />
      </div>
    </header>
  )
}
