import { Asset } from '~/ui/pictures/Asset'
import { isCompanionInfo, type PersonalInfo } from '../PersonalInfo'
import { basicFacts, personalityFacts, type UserHomeFact } from '../userHomeFacts'
import { userHomeLook } from '../userHomeLook'
import { Card } from './Card'
import { FactGrid, FactsNote } from './FactGrid'
import css from './NoloFactsCard.module.css'

export function NoloFactsCard({ detail }: { detail: PersonalInfo }) {
  const isAi = isCompanionInfo(detail)
  return (
    <Card title="个人信息">
      <Group sign="icon_personal" title="基础信息" facts={basicFacts(detail)} />
      {!isAi && <Group sign="icon_info_home_page" title="个性资料" facts={personalityFacts(detail)} />}
      {!isAi && <FactsNote />}
    </Card>
  )
}

function Group({ sign, title, facts }: { sign: string; title: string; facts: readonly UserHomeFact[] }) {
  if (facts.length === 0) return null
  return (
    <div className={css.group}>
      <h3 className={css.title}>
        <Asset name={userHomeLook().picture(sign)} width={20} height={20} />
        {title}
      </h3>
      <FactGrid facts={facts} />
    </div>
  )
}
