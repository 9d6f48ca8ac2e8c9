import type { ReactNode } from 'react'
import css from './MineOffers.module.css'

/** A card that holds the tiles sent by the service. */
export function MineOffers({ title, children }: { title: string; children: ReactNode }) {
  return (
    <section className={css.card}>
      <h2 className={css.title}>{title}</h2>
      {children}
    </section>
  )
}
