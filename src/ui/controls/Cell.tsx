import type { ReactNode } from 'react'
import { Icon } from '../pictures/Icon'
import css from './Cell.module.css'

interface Props {
  title: ReactNode
  note?: ReactNode
  icon?: ReactNode
  /** At the right end: a text or a control such as a switch. */
  value?: ReactNode
  /** Makes the row a button that leads on. */
  onClick?: () => void
}

/** One row of a page of settings. */
export function Cell({ title, note, icon, value, onClick }: Props) {
  const content = (
    <>
      {icon}
      <span className={css.body}>
        {title}
        {note && <span className={css.note}>{note}</span>}
      </span>
      {value !== undefined && <span className={css.value}>{value}</span>}
      {onClick && <Icon name="forward" size={16} color="#C3C8CE" />}
    </>
  )
  return onClick ? (
    <button type="button" className={css.cell} onClick={onClick}>
      {content}
    </button>
  ) : (
    <div className={css.cell}>{content}</div>
  )
}

/** Rows that belong together, on one card. */
export function CellGroup({ children }: { children: ReactNode }) {
  return <div className={css.group}>{children}</div>
}
