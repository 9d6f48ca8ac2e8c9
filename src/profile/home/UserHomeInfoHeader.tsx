import { Asset } from '~/ui/pictures/Asset'
import { AvatarView } from '~/ui/pictures/AvatarView'
import { explainAiBadge, explainOfficialBadge } from './badgeDialogs'
import { isCompanionInfo, isOfficialInfo, type PersonalInfo } from './PersonalInfo'
import css from './UserHomeInfoHeader.module.css'
import { userHomeSubLine } from './userHomeFacts'

/** Name, badges, a line of facts and the portrait. */
export function UserHomeInfoHeader({ detail }: { detail: PersonalInfo }) {
  const isAi = isCompanionInfo(detail)
  const subLine = userHomeSubLine(detail)
  return (
    <header className={css.block}>
      <div className={css.names}>
        <h1 className={css.name}>{detail.nickname}</h1>
        {detail.vip && <Badge file="icon_vip" label="VIP" width={32} />}
        {detail.headRealPeople && <Badge file="icon_home_real_man" label="真人认证" width={40} height={17} />}
        {isOfficialInfo(detail) && (
          <Badge file="icon_official" label="官方标识" onTap={explainOfficialBadge} />
        )}
        {isAi && <Badge file="ic_home_item_ai" label="AI 标识" onTap={explainAiBadge} />}
      </div>
      {subLine && <p className={css.line}>{subLine}</p>}
      {isAi && detail.createName && (
        <p className={css.maker}>{`该虚拟人物由用户 @${detail.createName} 创建`}</p>
      )}
      <div className={css.avatar}>
        <AvatarView url={detail.headPic} size={76} />
      </div>
    </header>
  )
}

interface BadgeProps {
  file: string
  label: string
  width?: number
  height?: number
  onTap?: () => void
}

function Badge({ file, label, width = 25, height = 15, onTap }: BadgeProps) {
  const picture = (
    <Asset
      name={`assets/images/user_home/${file}.png`}
      label={label}
      width={width}
      height={height}
      fallback={<span style={{ width, height }} />}
    />
  )
  if (!onTap) return picture
  return (
    <button type="button" className={css.badge} onClick={onTap}>
      {picture}
    </button>
  )
}
