import { Fragment } from 'react'
import { perEdition } from '~/core/editions'
import { Badge, NewsDot } from './Badge'
import { TabBar } from './TabBar'
import css from './TitleTabBar.module.css'

/** The news behind a tab: with a count, or something new that has none. */
interface TabNews {
  readonly count?: number
  readonly dot?: boolean
}

interface Props {
  tabs: readonly string[]
  selected: number
  onSelect: (index: number) => void
  label: string
  /** The news behind each tab, in the order of the tabs. */
  news?: readonly TabNews[]
}

const lookOfEdition = perEdition({ common: '', nolo: css.bold })

/** Tabs as large titles, for the top of a main page. */
export function TitleTabBar({ tabs, news, ...choice }: Props) {
  const titles = tabs.map((title, index) => (
    <Fragment key={title}>
      <span className={css.title}>{title}</span>
      {news && (
        <span className={css.news}>
          <News {...news[index]} />
        </span>
      )}
    </Fragment>
  ))
  return <TabBar tabs={titles} {...choice} className={`${css.bar} ${lookOfEdition()}`} />
}

function News({ count = 0, dot }: TabNews) {
  if (count > 0) return <Badge count={count} />
  return dot && <NewsDot className={css.dot} />
}
