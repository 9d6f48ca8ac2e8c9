import type { ReactNode } from 'react'
import { NavBar } from './NavBar'
import css from './SettingPage.module.css'

/** A page of settings: cards of rows that scroll below its title. */
export function SettingPage({ title, children }: { title: string; children: ReactNode }) {
  return (
    <main className={css.page}>
      <NavBar title={title} />
      <div className={css.groups}>{children}</div>
    </main>
  )
}
