import { copyToClipboard } from '~/ui/helpers/copyToClipboard'
import { Asset } from '~/ui/pictures/Asset'
import { isCompanionInfo, type PersonalInfo } from '../PersonalInfo'
import { type UserHomeFact, userHomeFacts } from '../userHomeFacts'
import css from './FactsCard.module.css'

export function FactsCard({ detail }: { detail: PersonalInfo }) {
  return (
    <section aria-label="基本资料">
      <div className={css.grid}>
        {userHomeFacts(detail).map((fact) => (
          <Fact key={fact.label} {...fact} />
        ))}
      </div>
      {!isCompanionInfo(detail) && <p className={css.note}>个人信息由用户自行填写，平台未核验</p>}
    </section>
  )
}

function Fact({ label, value, copyable }: UserHomeFact) {
  const content = (
    <>
      <span className={css.label}>
        {label}
        {copyable && <Asset name="assets/images/user_home/icon_id_copy.png" width={12} height={12} />}
      </span>
      <span className={css.value}>{value}</span>
    </>
  )
  return copyable ? (
    <button
      type="button"
      className={css.fact}
      aria-label={`${label}${value} 复制`}
      onClick={() => void copyToClipboard(value)}
    >
      {content}
    </button>
  ) : (
    <div className={css.fact}>{content}</div>
  )
}
