import type { ReactNode } from 'react'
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
    <div role="tablist" aria-label={label} className={`${css.bar} ${className ?? ''}`}>
      {tabs.map((tab, index) => (
        <button
          type="button"
          role="tab"
          key={index}
          className={css.tab}
          aria-selected={index === selected}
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
