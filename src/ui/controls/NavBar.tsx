import type { ReactNode } from 'react'
import { shell } from '~/core/shell'
import { BasicIcon } from '../pictures/BasicIcon'
import css from './NavBar.module.css'

interface Props {
  title?: ReactNode
  /** The page's name for screen readers, when the bar shows no title as the page opens. */
  name?: string
  /** Answers the back button. If it is missing, the page closes; null leaves the button out. */
  onBack?: (() => void) | null
  /** The buttons at the right end. */
  actions?: ReactNode
  /** Whether the bar has no ground of its own. */
  clear?: boolean
  /** Whether the bar lies over the page. Taps beside its buttons reach the page. */
  over?: boolean
  /** Whether the signs are white, for dark pictures. */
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
