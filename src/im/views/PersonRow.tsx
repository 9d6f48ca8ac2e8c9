import type { ReactNode } from 'react'
import { useLongPress } from '~/ui/useLongPress'
import { IntimacyLevelBadge } from './IntimacyLevelBadge'
import css from './PersonRow.module.css'

interface Props {
  portrait: ReactNode
  name: string
  /** The level of intimacy between the user and this person. */
  level: number
  time?: ReactNode
  /** The line below the name. */
  children: ReactNode
  /** The button at the right end. */
  button: ReactNode
  onTap: () => void
  onLongPress: () => void
}

/** A row for a person in a list of people with whom the user has been in touch. */
export function PersonRow({ portrait, name, level, time, children, button, onTap, onLongPress }: Props) {
  return (
    <div className={css.row} {...useLongPress(onLongPress)}>
      {portrait}
      <button type="button" className={css.body} onClick={onTap}>
        <span className={css.names}>
          <span className={css.who}>
            <b className={css.name}>{name}</b>
            <IntimacyLevelBadge level={level} />
          </span>
          {time !== undefined && <time className={css.time}>{time}</time>}
        </span>
        <span className={css.facts}>{children}</span>
      </button>
      {button}
    </div>
  )
}
