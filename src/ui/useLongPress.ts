import { type MouseEvent, type PointerEvent, useEffect, useMemo, useRef } from 'react'

const HOLD_MS = 500
/** A finger that moves further is scrolling. */
const SLIP = 10

/**
 * Properties for an element that can be pressed long, or clicked with the right button. The tap that ends a
 * long press reaches nothing inside the element.
 */
export function useLongPress(pressed: () => unknown) {
  const latest = useRef(pressed)
  latest.current = pressed
  const press = useRef({ timer: 0, x: 0, y: 0, done: false })
  useEffect(() => () => clearTimeout(press.current.timer), [])

  return useMemo(() => {
    const end = () => clearTimeout(press.current.timer)
    const run = () => {
      end()
      press.current.done = true
      latest.current()
    }
    return {
      onPointerDown({ clientX, clientY, button }: PointerEvent) {
        end()
        press.current = {
          timer: button === 0 ? window.setTimeout(run, HOLD_MS) : 0,
          x: clientX,
          y: clientY,
          done: false,
        }
      },
      onPointerMove({ clientX, clientY }: PointerEvent) {
        const { x, y } = press.current
        if (Math.hypot(clientX - x, clientY - y) > SLIP) end()
      },
      onPointerUp: end,
      onPointerCancel: end,
      onPointerLeave: end,
      onClickCapture(event: MouseEvent) {
        if (!press.current.done) return
        press.current.done = false
        event.stopPropagation()
        event.preventDefault()
      },
      // Phones send this for a long press too, after or instead of the timer.
      onContextMenu(event: MouseEvent) {
        event.preventDefault()
        if (!press.current.done) run()
      },
    }
  }, [])
}
