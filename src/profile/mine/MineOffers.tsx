import type { ReactNode } from 'react'
import css from './MineOffers.module.css'

/** The card for the tiles that the service sends. */
export function MineOffers({ title, children }: { title: string; children: ReactNode }) {
  return (
    <section className={css.card}>
      <h2 className={css.title}>{title}</h2>
      {children}
    </section>
  )
}
