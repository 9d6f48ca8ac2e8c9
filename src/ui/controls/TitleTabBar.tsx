import { perEdition } from '~/core/editions'
import { Badge } from './Badge'
import { moveAmongTabs } from './moveAmongTabs'
import css from './TitleTabBar.module.css'

/** What is new behind a tab: so many things, or else something that has no count. */
export interface TabNews {
  readonly count?: number
  readonly dot?: boolean
}

interface Props {
  tabs: readonly string[]
  selected: number
  onSelect: (index: number) => void
  label: string
  /** In the order of the tabs. */
  news?: readonly TabNews[]
}

const lookOfEdition = perEdition({ common: '', nolo: css.bold })

/** Tabs as large titles, for the top of a main page. */
export function TitleTabBar({ tabs, selected, onSelect, label, news = [] }: Props) {
  return (
    <div
      role="tablist"
      aria-label={label}
      onKeyDown={moveAmongTabs}
      className={`${css.bar} ${lookOfEdition()}`}
    >
      {tabs.map((title, index) => (
        <button
          key={title}
          type="button"
          role="tab"
          aria-selected={index === selected}
          tabIndex={index === selected ? 0 : -1}
          className={css.tab}
          onClick={() => onSelect(index)}
        >
          <span className={css.title}>{title}</span>
          <span className={css.news}>
            <News {...news[index]} />
          </span>
        </button>
      ))}
    </div>
  )
}

function News({ count = 0, dot }: TabNews) {
  if (count > 0) return <Badge count={count} />
  return dot && <span className={css.dot} />
}
