import { isCompanionInfo, type PersonalInfo } from '../PersonalInfo'
import { userHomeFacts } from '../userHomeFacts'
import { FactGrid, FactsNote } from './FactGrid'

export function FactsCard({ detail }: { detail: PersonalInfo }) {
  return (
    <section aria-label="基本资料">
      <FactGrid facts={userHomeFacts(detail)} />
      {!isCompanionInfo(detail) && <FactsNote />}
    </section>
  )
}
