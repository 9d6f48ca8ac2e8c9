import type { ReactNode } from 'react'
import { Button } from '../controls/Button'
import css from './PickerSheet.module.css'

interface Props {
  title: string
  /** A small line below the title. */
  note?: string
  /** A view between the wheels and the button. */
  extra?: ReactNode
  onConfirm: () => void
  /** The wheels, side by side. */
  children: ReactNode
}

/** A sheet of wheels with one button. */
export function PickerSheet({ title, note, extra, onConfirm, children }: Props) {
  return (
    <div className={css.panel}>
      <h2 className={css.title}>{title}</h2>
      {note && <p className={css.note}>{note}</p>}
      <div className={css.wheels}>{children}</div>
      {extra}
      <div className={css.foot}>
        <Button wide className={css.confirm} onClick={onConfirm}>
          确认
        </Button>
      </div>
    </div>
  )
}
