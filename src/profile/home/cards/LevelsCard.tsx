import { currentEdition } from '~/core/editions'
import { openLevelCenter } from '~/profile/public'
import { Asset } from '~/ui/pictures/Asset'
import { isCompanionInfo, type PersonalInfo } from '../PersonalInfo'
import { userHomeLook } from '../userHomeLook'
import { Card } from './Card'
import css from './LevelsCard.module.css'

export function LevelsCard({ detail }: { detail: PersonalInfo }) {
  if (isCompanionInfo(detail)) return null
  const { userLevel, charmLevel } = detail
  if (userLevel === null && charmLevel === null) return null
  return (
    <Card title="个人等级">
      <div className={css.levels} data-edition={currentEdition().code}>
        <Level kind="caifu" title="财富等级" level={userLevel ?? 0} />
        <Level kind="meili" title="魅力等级" level={charmLevel ?? 0} />
      </div>
    </Card>
  )
}

interface LevelProps {
  kind: 'caifu' | 'meili'
  title: string
  level: number
}

function Level({ kind, title, level }: LevelProps) {
  return (
    <button type="button" className={css.level} data-kind={kind} onClick={() => void openLevelCenter()}>
      <Asset name={userHomeLook().picture(`icon_${kind}_level_light`)} width={50} height={50} />
      <span>
        <span className={css.title}>{title}</span>
        <b className={css.value}>Lv.{level}</b>
      </span>
    </button>
  )
}
