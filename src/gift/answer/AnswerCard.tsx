import type { ReactNode } from 'react'
import { MeantButton } from '~/ui/controls/MeantButton'
import { Icon } from '~/ui/pictures/Icon'
import css from './AnswerCard.module.css'

/** The white card of a dialog that offers a gift in return. */
export function AnswerCard({ close, children }: { close: () => void; children: ReactNode }) {
  return (
    <div className={css.card}>
      <MeantButton className={css.close} aria-label="关闭" onClick={close}>
        <Icon name="close" size={16} />
      </MeantButton>
      {children}
    </div>
  )
}
