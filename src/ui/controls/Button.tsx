import type { CSSProperties, ReactNode } from 'react'
import { LoadingSpinner } from '../motion/LoadingSpinner'
import { useGuarded } from '../useGuarded'
import css from './Button.module.css'

interface Props {
  children: ReactNode
  kind?: 'filled' | 'outlined' | 'soft' | 'text'
  /** For a tap that is answered at once, such as by opening a page. */
  onClick?: () => void
  /** For work that takes time: while it runs, the button is busy and ignores taps. A failure is shown as a toast. */
  action?: () => Promise<unknown>
  busy?: boolean
  /** The words of a busy button; without them a sign turns. */
  busyText?: string
  disabled?: boolean
  height?: number
  /** Whether the button is as wide as its parent. */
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
      // A busy button is not "disabled", or it would lose the focus.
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
        <span className={css.content}>{props.children}</span>
      )}
    </button>
  )
}
