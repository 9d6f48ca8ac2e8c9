import { type MouseEvent, type PointerEvent, useEffect, useMemo, useRef } from 'react'

const HOLD_MS = 500
/** The distance from which a moving finger scrolls. */
const SLIP = 10

/**
 * Makes the props of an element that answers a long press, a click with the right button, and the menu key while it has
 * the focus. The tap that ends a long press reaches nothing inside the element.
 */
export function useLongPress(pressed: (isByKey: boolean) => unknown) {
  const latest = useRef(pressed)
  latest.current = pressed
  const press = useRef({ timer: 0, x: 0, y: 0, done: false, isByKey: false })
  useEffect(() => () => clearTimeout(press.current.timer), [])

  return useMemo(() => {
    const end = () => clearTimeout(press.current.timer)
    const run = () => {
      end()
      // The press of a key has no tap at its end.
      press.current.done = !press.current.isByKey
      latest.current(press.current.isByKey)
    }
    return {
      onPointerDown({ clientX, clientY, button }: PointerEvent) {
        end()
        press.current = {
          timer: button === 0 ? window.setTimeout(run, HOLD_MS) : 0,
          x: clientX,
          y: clientY,
          done: false,
          isByKey: false,
        }
      },
      onKeyDownCapture() {
        end()
        press.current = { timer: 0, x: 0, y: 0, done: false, isByKey: true }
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
      // Phones send this event for a long press too, after the timer or instead of it.
      onContextMenu(event: MouseEvent) {
        event.preventDefault()
        if (!press.current.done) run()
      },
    }
  }, [])
}
