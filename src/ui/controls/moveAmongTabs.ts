import type { KeyboardEvent } from 'react'

const steps: Readonly<Record<string, number>> = { ArrowLeft: -1, ArrowRight: 1 }

/** Answers keys in a "tablist": the arrows choose the next tab; behind the last tab comes the first. */
export function moveAmongTabs(event: KeyboardEvent<HTMLElement>): void {
  const step = steps[event.key]
  const tabs = [...event.currentTarget.querySelectorAll<HTMLElement>('[role="tab"]')]
  const from = tabs.indexOf(event.target as HTMLElement)
  if (!step || from < 0) return
  event.preventDefault()
  const next = tabs[(from + step + tabs.length) % tabs.length]
  next?.focus()
  next?.click()
}
