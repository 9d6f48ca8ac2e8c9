import type { ComponentProps, ReactNode } from 'react'
import { NavBar } from './NavBar'
import css from './TitledPage.module.css'

interface Props extends Omit<ComponentProps<typeof NavBar>, 'className'> {
  /** Whether the page is grey, as a ground for white cards. */
  grey?: boolean
  children: ReactNode
}

/** A page below a bar with its title. */
export function TitledPage({ grey = false, children, ...bar }: Props) {
  return (
    <main className={css.page} data-grey={grey}>
      <NavBar {...bar} />
      {children}
    </main>
  )
}
