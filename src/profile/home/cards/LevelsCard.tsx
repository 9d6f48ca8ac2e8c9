import { Asset } from '~/ui/pictures/Asset'
import { isCompanionInfo, type PersonalInfo } from '../PersonalInfo'
import { Card } from './Card'
import css from './LevelsCard.module.css'

interface Props {
  detail: PersonalInfo
  onTap: () => void
}

export function LevelsCard({ detail, onTap }: Props) {
  if (isCompanionInfo(detail)) return null
  const { userLevel, charmLevel } = detail
  if (userLevel === null && charmLevel === null) return null
  return (
    <Card title="个人等级">
      <div className={css.levels}>
        <Level kind="caifu" title="财富等级" level={userLevel ?? 0} onTap={onTap} />
        <Level kind="meili" title="魅力等级" level={charmLevel ?? 0} onTap={onTap} />
      </div>
    </Card>
  )
}

interface LevelProps {
  kind: 'caifu' | 'meili'
  title: string
  level: number
  onTap: () => void
}

function Level({ kind, title, level, onTap }: LevelProps) {
  return (
    <button type="button" className={css.level} data-kind={kind} onClick={onTap}>
      <Asset name={`assets/images/user_home/icon_${kind}_level_light.png`} width={50} height={50} />
      <span>
        <span className={css.title}>{title}</span>
        <b className={css.value}>Lv.{level}</b>
      </span>
    </button>
  )
}
