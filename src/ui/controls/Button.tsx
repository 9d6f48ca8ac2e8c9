import type { CSSProperties, ReactNode } from 'react'
import { LoadingSpinner } from '../motion/LoadingSpinner'
import { useGuarded } from '../useGuarded'
import css from './Button.module.css'

interface Props {
  children: ReactNode
  kind?: 'filled' | 'outlined' | 'soft' | 'text'
  /** For what is done at once, such as opening a page. */
  onClick?: () => void
  /** For what takes time: while it runs the button is busy and ignores taps; a failure is toasted. */
  action?: () => Promise<unknown>
  busy?: boolean
  /** Stands there while it is busy, in place of a turning sign. */
  busyText?: string
  disabled?: boolean
  height?: number
  /** As wide as its parent. */
  wide?: boolean
  className?: string
  style?: CSSProperties
}

export function Button({ kind = 'filled', height = kind === 'text' ? 32 : 50, ...props }: Props) {
  const [run, running] = useGuarded(async () => props.action?.())
  const busy = props.busy || running
  return (
    <button
      type="button"
      className={[css.button, css[kind], props.wide && css.wide, props.className].filter(Boolean).join(' ')}
      style={{ ['--height' as string]: `${height}px`, ...props.style }}
      // A busy button keeps the focus, which would fall out of the page with "disabled".
      disabled={props.disabled && !busy}
      aria-disabled={busy}
      aria-busy={busy}
      aria-label={busy && typeof props.children === 'string' ? props.children : undefined}
      onClick={() => {
        if (busy) return
        props.onClick?.()
        if (props.action) void run()
      }}
    >
      {busy && props.busyText ? (
        props.busyText
      ) : busy && kind !== 'text' ? (
        <LoadingSpinner kind="button" color={kind === 'filled' ? 'var(--white)' : undefined} />
      ) : (
        props.children
      )}
    </button>
  )
}
