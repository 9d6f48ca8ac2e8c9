import { perEdition } from '~/core/editions'
import { Badge, NewsDot } from '~/ui/controls/Badge'
import { NetworkImageView } from '~/ui/pictures/NetworkImageView'
import { AnimatedTabIcon } from './AnimatedTabIcon'
import css from './MainTabBar.module.css'
import type { MainTabSpec, TabBadge } from './mainTabs'

interface Props {
  tabs: readonly MainTabSpec[]
  selected: string
  onTap: (key: string) => void
}

export function MainTabBar({ tabs, selected, onTap }: Props) {
  return (
    <nav className={`${css.bar} ${lookOfEdition().words}`}>
      {tabs.map((tab) => (
        <button
          key={tab.key}
          type="button"
          className={css.item}
          aria-current={tab.key === selected ? 'page' : undefined}
          onClick={() => onTap(tab.key)}
        >
          <span className={css.icon}>
            <TabIcon tab={tab} selected={tab.key === selected} />
            {tab.badge && <News badge={tab.badge} selected={tab.key === selected} />}
          </span>
          <span className={css.label}>{tab.label}</span>
        </button>
      ))}
    </nav>
  )
}

const noPicture = () => null
const lookOfEdition = perEdition({
  common: { pictureSize: 30, words: '' },
  nolo: { pictureSize: 34, words: css.fine },
})

function TabIcon({ tab, selected }: { tab: MainTabSpec; selected: boolean }) {
  const usePicture = tab.usePicture ?? noPicture
  const picture = usePicture()
  const icon = <AnimatedTabIcon animation={tab.animation} selected={selected} icon={tab.icon} />
  if (!picture || selected) return icon
  const { pictureSize: size } = lookOfEdition()
  return (
    <NetworkImageView
      url={picture}
      width={size}
      height={size}
      radius="50%"
      placeholder={icon}
      errorView={icon}
      eager
    />
  )
}

function News({ badge, selected }: { badge: TabBadge; selected: boolean }) {
  const count = badge.useCount()
  if (count <= 0 || (selected && badge.hiddenWhenSelected)) return null
  if (badge.kind === 'dot') return <NewsDot className={css.dot} />
  return <Badge count={count} className={css.count} />
}
