import type { ComponentProps, ReactNode } from 'react'
import { NavBar } from './NavBar'
import css from './TitledPage.module.css'

interface Props extends Omit<ComponentProps<typeof NavBar>, 'className'> {
  /** The ground on which white cards stand. */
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
