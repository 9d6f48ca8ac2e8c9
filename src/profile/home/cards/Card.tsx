import type { ReactNode } from 'react'
import css from './Card.module.css'

interface Props {
  title: string
  /** Shown at the right of the title. */
  more?: ReactNode
  children: ReactNode
}

/** A white box of a home page. */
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

/** Makes several cards look like one, and nothing where there are none. */
export const JoinedCards = ({ children }: { children: ReactNode }) => (
  <div className={css.joined}>{children}</div>
)
