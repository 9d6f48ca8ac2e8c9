import type { ReactNode } from 'react'
import css from './SettingPage.module.css'
import { TitledPage } from './TitledPage'

/** A page of settings: cards of rows that scroll below its title. */
export function SettingPage({ title, children }: { title: string; children: ReactNode }) {
  return (
    <TitledPage grey title={title}>
      <div className={css.groups}>{children}</div>
    </TitledPage>
  )
}
