import { type KeyboardEvent, type PointerEvent, useLayoutEffect, useRef } from 'react'
import css from './WheelPicker.module.css'

/** Rows lie on a drum; it is one and a half times as thick as the wheel is high. */
const DRUM = 1.5
const VISIBLE_ROWS = 4
const GLIDE_MS = 350
const jumps: Readonly<Record<string, number>> = { ArrowUp: -1, ArrowDown: 1, PageUp: -5, PageDown: 5 }

interface Props {
  rows: readonly string[]
  /** The row in the middle. */
  index: number
  onChange: (index: number) => void
  /** For screen readers. */
  label: string
  height?: number
  rowHeight?: number
  className?: string
}

/**
 * A wheel that turns by finger, mouse, wheel and keys and comes to rest on a row. The browser scrolls it, so
 * it stays smooth whatever the page does.
 */
export function WheelPicker({
  rows,
  index,
  onChange,
  label,
  height = 200,
  rowHeight = 44,
  className,
}: Props) {
  const wheel = useRef<HTMLDivElement>(null)
  /** The row that the owner was last told. */
  const told = useRef(-1)
  const grip = useRef<{ y: number; top: number } | null>(null)
  const dragged = useRef(false)
  const restTimer = useRef<ReturnType<typeof setTimeout>>(undefined)
  const last = rows.length - 1
  const bounded = Math.max(0, Math.min(index, last))

  const rowInMiddle = () => Math.max(0, Math.min(Math.round(wheel.current!.scrollTop / rowHeight), last))

  /** Bends the rows in sight round the drum. */
  const bend = () => {
    const { scrollTop, children } = wheel.current!
    const radius = (DRUM * height) / 2
    const middle = rowInMiddle()
    for (let row = middle - VISIBLE_ROWS; row <= middle + VISIBLE_ROWS; row++) {
      // The row itself stays where it is, as the browser brings it to rest in the middle.
      const element = children[row]?.firstElementChild
      if (!(element instanceof HTMLElement)) continue
      const offset = row * rowHeight - scrollTop
      const angle = Math.max(-1.5, Math.min(offset / radius, 1.5))
      element.style.transform = `translateY(${radius * Math.sin(angle) - offset}px) scaleY(${Math.cos(angle)})`
      element.style.opacity = String(Math.cos(angle) ** 3)
    }
  }

  useLayoutEffect(() => {
    // Only another row than the one told is the owner's wish: the wheel may have turned on since.
    if (told.current !== bounded) wheel.current!.scrollTop = bounded * rowHeight
    told.current = bounded
    bend()
  })

  const scrolled = () => {
    bend()
    const row = rowInMiddle()
    if (row === told.current) return
    told.current = row
    onChange(row)
  }
  const press = (event: KeyboardEvent) => {
    const jump = jumps[event.key]
    const next = event.key === 'Home' ? 0 : event.key === 'End' ? last : jump && rowInMiddle() + jump
    if (next === undefined) return
    event.preventDefault()
    wheel.current!.scrollTop = next * rowHeight
  }

  // Fingers scroll by themselves; a mouse has to be told how.
  const down = (event: PointerEvent) => {
    dragged.current = false
    if (event.pointerType !== 'mouse' || event.button !== 0) return
    clearTimeout(restTimer.current)
    grip.current = { y: event.clientY, top: wheel.current!.scrollTop }
  }
  const move = (event: PointerEvent) => {
    const held = grip.current
    if (!held || (!dragged.current && Math.abs(event.clientY - held.y) < 4)) return
    if (!dragged.current) {
      dragged.current = true
      wheel.current!.setPointerCapture(event.pointerId)
      wheel.current!.style.scrollSnapType = 'none'
    }
    wheel.current!.scrollTop = held.top + held.y - event.clientY
  }
  const up = () => {
    if (grip.current && dragged.current) glideTo(rowInMiddle())
    grip.current = null
  }
  const glideTo = (row: number) => {
    const element = wheel.current!
    element.scrollTo({ top: row * rowHeight, behavior: 'smooth' })
    restTimer.current = setTimeout(() => {
      element.style.scrollSnapType = ''
    }, GLIDE_MS)
  }

  return (
    <div
      ref={wheel}
      className={[css.wheel, className].filter(Boolean).join(' ')}
      style={{ height, padding: `${(height - rowHeight) / 2}px 0` }}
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
        // biome-ignore lint/a11y/noStaticElementInteractions: the wheel itself takes the keys
        // biome-ignore lint/a11y/useKeyWithClickEvents: see above
        <div
          key={at}
          className={css.row}
          style={{ height: rowHeight }}
          data-selected={at === bounded}
          // The click that ends a drag is none.
          onClick={() => dragged.current || glideTo(at)}
        >
          <span>{row}</span>
        </div>
      ))}
    </div>
  )
}
