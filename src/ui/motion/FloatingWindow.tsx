import { type CSSProperties, type PointerEvent, type ReactNode, useRef, useState } from 'react'
import { frameSize } from '../frameSize'
import { useWatch } from '../useWatch'
import css from './FloatingWindow.module.css'

interface Props {
  label: string
  width: number
  height: number
  /** The distance from the screen's left and right edge. */
  margin: number
  className?: string
  children: ReactNode
}

/** The distance below which a moving finger still taps. */
const TAP_PX = 6

interface Place {
  readonly left: number
  readonly top: number
}

/**
 * A small window over the pages. It appears at the bottom right, follows the finger within the bars of the pages,
 * and comes to rest at the nearer side.
 */
export function FloatingWindow({ label, width, height, margin, className, children }: Props) {
  const frame = useWatch(frameSize)
  const [rest, setRest] = useState<{ atLeft: boolean; top?: number }>({ atLeft: false })
  const [dragged, setDragged] = useState<Place | null>(null)
  const touch = useRef<{ x: number; y: number; from: Place } | null>(null)

  const right = frame.width - width - margin
  const begin = ({ target, currentTarget, pointerId, clientX: x, clientY: y }: PointerEvent<HTMLElement>) => {
    // Without the capture a quick mouse would leave the window with its first move.
    if (target instanceof Element) target.setPointerCapture(pointerId)
    touch.current = { x, y, from: { left: currentTarget.offsetLeft, top: currentTarget.offsetTop } }
  }
  const move = (event: PointerEvent) => {
    if (!touch.current) return
    const { x, y, from } = touch.current
    const [toRight, down] = [event.clientX - x, event.clientY - y]
    if (!dragged && Math.hypot(toRight, down) < TAP_PX) return
    // From now on the finger belongs to the window, wherever it goes, and no button hears of it.
    if (!dragged) event.currentTarget.setPointerCapture(event.pointerId)
    setDragged({ left: Math.min(Math.max(from.left + toRight, margin), right), top: from.top + down })
  }
  const end = () => {
    touch.current = null
    if (dragged) setRest({ atLeft: frame.width / 2 > dragged.left + width / 2, top: dragged.top })
    setDragged(null)
  }

  const left = dragged?.left ?? (rest.atLeft ? margin : right)
  const top = dragged?.top ?? rest.top
  return (
    <section
      aria-label={label}
      className={`${css.window} ${className ?? ''}`}
      data-dragged={dragged !== null}
      style={{ left, width, height, '--height': `${height}px`, '--top': top && `${top}px` } as CSSProperties}
      onPointerDown={begin}
      onPointerMove={move}
      onPointerUp={end}
      onPointerCancel={end}
    >
      {children}
    </section>
  )
}
