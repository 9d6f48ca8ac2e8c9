import { copyToClipboard } from '~/ui/helpers/copyToClipboard'
import { Asset } from '~/ui/pictures/Asset'
import type { UserHomeFact } from '../userHomeFacts'
import { userHomeLook } from '../userHomeLook'
import css from './FactGrid.module.css'

export function FactGrid({ facts }: { facts: readonly UserHomeFact[] }) {
  return (
    <div className={css.grid}>
      {facts.map((fact) => (
        <Fact key={fact.label} {...fact} />
      ))}
    </div>
  )
}

function Fact({ label, value, copyable }: UserHomeFact) {
  const content = (
    <>
      <span className={css.label}>
        {label}
        {copyable && <Asset name={userHomeLook().picture('icon_id_copy')} width={12} height={12} />}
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

/** The note below the facts that people have told of themselves. */
export const FactsNote = () => <p className={css.note}>个人信息由用户自行填写，平台未核验</p>
