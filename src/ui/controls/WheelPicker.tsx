import { type KeyboardEvent, type PointerEvent, useEffect, useLayoutEffect, useRef } from 'react'
import css from './WheelPicker.module.css'

/** The diameter of the drum on which the rows seem to lie, in heights of the wheel. */
const DRUM_DIAMETER = 1.5
const VISIBLE_ROWS = 4
const GLIDE_MS = 350
const jumps: Readonly<Record<string, number>> = { ArrowUp: -1, ArrowDown: 1, PageUp: -5, PageDown: 5 }

/** The height of a row, in px. */
const ROW = 44

interface Props {
  rows: readonly string[]
  /** The number of the row in the middle. */
  index: number
  onChange: (index: number) => void
  /** The name of the wheel for screen readers. */
  label: string
  height?: number
  className?: string
}

/**
 * A wheel that turns by finger, mouse, mouse wheel and keys, and comes to rest on a row. The browser scrolls it, so it
 * stays smooth whatever the page does.
 */
export function WheelPicker({ rows, index, onChange, label, height = 200, className }: Props) {
  const wheel = useRef<HTMLDivElement>(null)
  /** The row last given to `onChange`. */
  const reported = useRef(-1)
  const mouseDrag = useRef<{ y: number; top: number } | null>(null)
  const dragged = useRef(false)
  const restTimer = useRef<ReturnType<typeof setTimeout>>(undefined)
  const last = rows.length - 1
  const bounded = Math.max(0, Math.min(index, last))

  const rowInMiddle = () => Math.max(0, Math.min(Math.round(wheel.current!.scrollTop / ROW), last))

  /** Draws the visible rows as if they lay on the drum. */
  const drawDrum = () => {
    const { scrollTop, children } = wheel.current!
    const radius = (DRUM_DIAMETER * height) / 2
    const middle = rowInMiddle()
    for (let row = middle - VISIBLE_ROWS; row <= middle + VISIBLE_ROWS; row++) {
      // The row's content is moved, not the row: the browser snaps to the rows.
      const element = children[row]?.firstElementChild
      if (!(element instanceof HTMLElement)) continue
      const offset = row * ROW - scrollTop
      const angle = Math.max(-1.5, Math.min(offset / radius, 1.5))
      element.style.transform = `translateY(${radius * Math.sin(angle) - offset}px) scaleY(${Math.cos(angle)})`
      element.style.opacity = String(Math.cos(angle) ** 3)
    }
  }

  useLayoutEffect(() => {
    // The wheel is scrolled only when the owner asks for another row than `onChange` was given last: it may have turned
    // further since then.
    if (reported.current !== bounded) wheel.current!.scrollTop = bounded * ROW
    reported.current = bounded
    drawDrum()
  })

  // A finger that would turn the wheel beyond its first row doesn't pull down the sheet in which it stands.
  useEffect(() => {
    const keep = (event: Event) => event.stopPropagation()
    wheel.current!.addEventListener('touchstart', keep, { passive: true })
  }, [])

  const scrolled = () => {
    drawDrum()
    const row = rowInMiddle()
    if (row === reported.current) return
    reported.current = row
    onChange(row)
  }
  const press = (event: KeyboardEvent) => {
    const jump = jumps[event.key]
    const next = event.key === 'Home' ? 0 : event.key === 'End' ? last : jump && rowInMiddle() + jump
    if (next === undefined) return
    event.preventDefault()
    wheel.current!.scrollTop = next * ROW
  }

  // The browser scrolls for fingers, but not when a mouse drags.
  const down = (event: PointerEvent) => {
    dragged.current = false
    if (event.pointerType !== 'mouse' || event.button !== 0) return
    clearTimeout(restTimer.current)
    mouseDrag.current = { y: event.clientY, top: wheel.current!.scrollTop }
  }
  const move = (event: PointerEvent) => {
    const held = mouseDrag.current
    if (!held || (!dragged.current && Math.abs(event.clientY - held.y) < 4)) return
    if (!dragged.current) {
      dragged.current = true
      wheel.current!.setPointerCapture(event.pointerId)
      wheel.current!.style.scrollSnapType = 'none'
    }
    wheel.current!.scrollTop = held.top + held.y - event.clientY
  }
  const up = () => {
    if (mouseDrag.current && dragged.current) glideTo(rowInMiddle())
    mouseDrag.current = null
  }
  const glideTo = (row: number) => {
    const element = wheel.current!
    element.scrollTo({ top: row * ROW, behavior: 'smooth' })
    restTimer.current = setTimeout(() => {
      element.style.scrollSnapType = ''
    }, GLIDE_MS)
  }

  return (
    <div
      ref={wheel}
      className={[css.wheel, className].filter(Boolean).join(' ')}
      style={{ height, padding: `${(height - ROW) / 2}px 0` }}
      role="spinbutton"
      tabIndex={0}
      aria-label={label}
      aria-valuemin={0}
      aria-valuemax={last}
      aria-valuenow={bounded}
      aria-valuetext={rows[bounded]}
      onScroll={scrolled}
      onKeyDown={press}
      onPointerDown={down}
      onPointerMove={move}
      onPointerUp={up}
      onPointerCancel={up}
    >
      {rows.map((row, at) => (
        <div
          key={at}
          className={css.row}
          // Screen readers say the wheel's value, and would otherwise read all rows one by one.
          aria-hidden
          style={{ height: ROW }}
          data-selected={at === bounded}
          // A drag ends with a click too, which chooses no row.
          onClick={() => dragged.current || glideTo(at)}
        >
          <span>{row}</span>
        </div>
      ))}
    </div>
  )
}
