import { type MouseEvent, type PointerEvent, useEffect, useMemo, useRef } from 'react'

const HOLD_MS = 500
/** A finger that moves further is scrolling. */
const SLIP = 10

/**
 * Properties for an element that can be pressed long, clicked with the right button, or has the focus when the menu
 * key is pressed. The tap that ends a long press reaches nothing inside the element.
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
      // No tap ends the press of a key.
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
      // Phones send this for a long press too, after or instead of the timer.
      onContextMenu(event: MouseEvent) {
        event.preventDefault()
        if (!press.current.done) run()
      },
    }
  }, [])
}
