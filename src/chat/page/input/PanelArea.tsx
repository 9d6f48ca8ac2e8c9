import { type ReactNode, useEffect, useRef, useState } from 'react'
import { useWatch } from '~/ui/useWatch'
import { followKeyboard, keyboard } from './keyboard'
import css from './PanelArea.module.css'

const LOWEST = 260
const HIGHEST = 400
/** The time for which a closed panel is still drawn, in ms: until the area has closed over it. */
const CLOSED_MS = 200

/**
 * The room below the input, for a panel or the keyboard. A panel is as high as the keyboard was, so that the
 * input does not move when one replaces the other.
 */
export function PanelArea({ open, children }: { open: boolean; children: ReactNode }) {
  const { height, overlap, last } = useWatch(keyboard)
  useEffect(followKeyboard, [])

  // On a turned phone it takes what the title and the input leave.
  const panel = `min(${Math.min(Math.max(last, LOWEST), HIGHEST)}px, 100cqh - 12.5rem)`
  // The height by which the keyboard has made the page itself smaller.
  const taken = height - overlap
  const room = open ? `max(${overlap}px, ${panel} - ${taken}px)` : overlap

  const before = useRef(height)
  const glides = before.current === 0 && height === 0
  useEffect(() => {
    before.current = height
  }, [height])

  const [isDrawn, setDrawn] = useState(open)
  if (open && !isDrawn) setDrawn(true)
  useEffect(() => {
    if (open) return
    const timer = setTimeout(() => setDrawn(false), CLOSED_MS)
    return () => clearTimeout(timer)
  }, [open])

  return (
    <div className={css.area} style={{ height: room, transition: glides ? undefined : 'none' }}>
      {(open || isDrawn) && (
        <div style={{ height: panel }} inert={!open}>
          {children}
        </div>
      )}
    </div>
  )
}
