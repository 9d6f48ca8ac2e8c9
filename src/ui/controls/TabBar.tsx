import type { ReactNode } from 'react'
import { moveAmongTabs } from './moveAmongTabs'
import css from './TabBar.module.css'

interface Props {
  tabs: readonly ReactNode[]
  selected: number
  onSelect: (index: number) => void
  label?: string
  className?: string
}

export function TabBar({ tabs, selected, onSelect, label, className }: Props) {
  return (
    <div
      role="tablist"
      aria-label={label}
      onKeyDown={moveAmongTabs}
      className={`${css.bar} ${className ?? ''}`}
    >
      {tabs.map((tab, index) => (
        <button
          type="button"
          role="tab"
          key={index}
          className={css.tab}
          aria-selected={index === selected}
          tabIndex={index === selected ? 0 : -1}
          onClick={(event) => {
            event.currentTarget.scrollIntoView({ behavior: 'smooth', block: 'nearest', inline: 'center' })
            onSelect(index)
          }}
        >
          {tab}
        </button>
      ))}
    </div>
  )
}
