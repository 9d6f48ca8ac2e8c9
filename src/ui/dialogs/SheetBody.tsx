import { type ReactNode, useEffect, useRef } from 'react'
import { trackPull } from '../lists/trackPull'
import css from './openDialog.module.css'

/** The distance over which a sheet has to be pulled down to close. */
const CLOSE_DISTANCE = 90

interface Props {
  label?: string
  /** Closes the sheet; missing when the user may not dismiss it. */
  onDismiss?: () => void
  children: ReactNode
}

/** The moving part of a sheet: it follows the finger that pulls it down. */
export function SheetBody({ label, onDismiss, children }: Props) {
  const sheet = useRef<HTMLDivElement>(null)
  const dismiss = useRef(onDismiss)
  dismiss.current = onDismiss
  const pullable = onDismiss !== undefined

  useEffect(() => {
    const body = sheet.current
    if (!body || !pullable) return
    const move = (transform: string, transition: string) =>
      Object.assign(body.style, { transform, transition })
    return trackPull(
      body,
      {
        onPull: (distance) => move(`translateY(${distance}px)`, 'none'),
        onRelease: (distance) => {
          move('', '')
          if (distance > CLOSE_DISTANCE) dismiss.current?.()
        },
      },
      { mouse: false },
    )
  }, [pullable])

  return (
    <div ref={sheet} className={css.sheet} role="dialog" aria-modal="true" aria-label={label}>
      {children}
    </div>
  )
}
