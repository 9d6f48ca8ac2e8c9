import type { ReactNode } from 'react'
import { shell } from '~/core/shell'
import { BasicIcon } from '../pictures/BasicIcon'
import css from './NavBar.module.css'

interface Props {
  title?: ReactNode
  /** What screen readers say when the page opens, where no title can be read then. */
  name?: string
  /** Closes the page when missing; null leaves the back button out. */
  onBack?: (() => void) | null
  /** Stands at the right end. */
  actions?: ReactNode
  /** Shows what lies behind the bar. */
  clear?: boolean
  /** Lies over the page, which can be touched beside its buttons. */
  over?: boolean
  /** White signs, for dark pictures. */
  light?: boolean
  className?: string
}

/** The bar at the top of a page. */
export function NavBar({ title, name, onBack, actions, clear, over, light, className }: Props) {
  return (
    <header
      className={[css.bar, clear && css.clear, over && css.over, light && css.light, className]
        .filter(Boolean)
        .join(' ')}
    >
      {onBack === null ? (
        <span />
      ) : (
        <button type="button" className={css.back} aria-label="返回" onClick={onBack ?? shell.goBack}>
          <BasicIcon name="back" />
        </button>
      )}
      <h1 className={css.title} aria-label={name}>
        {title}
      </h1>
      <div className={css.actions}>{actions}</div>
    </header>
  )
}
