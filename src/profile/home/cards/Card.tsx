import type { ReactNode } from 'react'
import css from './Card.module.css'

interface Props {
  title: string
  /** Shown at the right of the title. */
  more?: ReactNode
  children: ReactNode
}

/** A white card of a home page, with a title. */
export function Card({ title, more, children }: Props) {
  return (
    <section className={css.card}>
      <div className={css.head}>
        <h2 className={css.title}>{title}</h2>
        {more}
      </div>
      {children}
    </section>
  )
}

/** Joins several cards into one; draws nothing without cards. */
export const JoinedCards = ({ children }: { children: ReactNode }) => (
  <div className={css.joined}>{children}</div>
)
