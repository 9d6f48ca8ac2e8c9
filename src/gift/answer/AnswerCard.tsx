import type { ReactNode } from 'react'
import { Icon } from '~/ui/pictures/Icon'
import { useMeantTaps } from '~/ui/useMeantTaps'
import css from './AnswerCard.module.css'

/** The white card of a dialog that offers a gift in return. */
export function AnswerCard({ close, children }: { close: () => void; children: ReactNode }) {
  const isMeant = useMeantTaps()
  return (
    <div className={css.card}>
      <button
        type="button"
        className={css.close}
        aria-label="关闭"
        aria-disabled={!isMeant}
        onClick={() => isMeant && close()}
      >
        <Icon name="close" size={16} />
      </button>
      {children}
    </div>
  )
}
