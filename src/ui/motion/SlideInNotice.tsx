import { type ReactNode, useEffect, useRef, useState } from 'react'
import css from './SlideInNotice.module.css'

const STAY_MS = 2400
const SHORT_STAY_MS = 500
const SLIDE_MS = 300

interface Props {
  /** A notice with another id takes the place of the one before, whose end is not reported. */
  id: string | number
  /** Leaves soon, because others wait. */
  short?: boolean
  onDone: (id: string | number) => void
  children: ReactNode
}

/** Comes in from the left, stays a while and leaves. */
export function SlideInNotice({ id, short = false, onDone, children }: Props) {
  const [leaving, setLeaving] = useState<string | number | null>(null)
  const done = useRef(onDone)
  done.current = onDone

  useEffect(() => {
    setLeaving(null)
    const stay = setTimeout(() => setLeaving(id), short ? SHORT_STAY_MS : STAY_MS)
    return () => clearTimeout(stay)
  }, [id, short])

  useEffect(() => {
    if (leaving !== id) return
    const end = setTimeout(() => done.current(id), SLIDE_MS)
    return () => clearTimeout(end)
  }, [leaving, id])

  return (
    <div className={css.notice} data-leaving={leaving === id} role="status">
      {children}
    </div>
  )
}
