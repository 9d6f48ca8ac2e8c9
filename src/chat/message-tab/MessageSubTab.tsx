import { Badge } from '~/ui/controls/Badge'
import css from './MessageSubTab.module.css'

interface Props {
  title: string
  selected: boolean
  unreadCount?: number
  /** Where there is something new that has no count. */
  showDot?: boolean
  onTap: () => void
}

export function MessageSubTab({ title, selected, unreadCount = 0, showDot, onTap }: Props) {
  return (
    <button
      type="button"
      role="tab"
      aria-selected={selected}
      tabIndex={selected ? 0 : -1}
      className={css.tab}
      onClick={onTap}
    >
      {title}
      <span className={css.news}>
        {unreadCount > 0 ? <Badge count={unreadCount} /> : showDot && <span className={css.dot} />}
      </span>
    </button>
  )
}
