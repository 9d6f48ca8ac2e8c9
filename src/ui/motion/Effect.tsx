import type { CSSProperties, ReactNode } from 'react'
import css from './Effect.module.css'

interface Props {
  /** "enterLeft" and "popIn" run once, "pulse" and "breathe" for ever; "fade" follows `on`. */
  kind: 'enterLeft' | 'pulse' | 'popIn' | 'breathe' | 'fade'
  on?: boolean
  children: ReactNode
  className?: string
  style?: CSSProperties
}

/** Moves its children with one of a few simple effects. */
export function Effect({ kind, on = true, children, className, style }: Props) {
  const moves = on || kind === 'fade'
  return (
    <div className={[moves && css[kind], className].filter(Boolean).join(' ')} data-on={on} style={style}>
      {children}
    </div>
  )
}
