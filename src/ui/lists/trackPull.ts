import { whenLifted } from '../helpers/whenLifted'

interface Pull {
  onPull(distance: number): void
  onRelease(distance: number): void
}

/** The distance that a finger may move during a tap. */
const SLOP = 8

/**
 * Follows a finger or the mouse that pulls an area down when it is scrolled to its top; returns a function that stops
 * this.
 */
export function trackPull(
  area: HTMLElement,
  { onPull, onRelease }: Pull,
  { mouse = true }: { mouse?: boolean } = {},
): () => void {
  let from: { x: number; y: number } | null = null
  let distance = 0

  const begin = (x: number, y: number, target: EventTarget | null) => {
    from = isAtTop(target, area) ? { x, y } : null
    distance = 0
  }
  /** Takes the pointer's new place; true when the pointer is pulling the area down. */
  const move = (x: number, y: number): boolean => {
    if (!from) return false
    const down = y - from.y
    if (distance === 0) {
      if (Math.abs(x - from.x) > Math.max(down, SLOP) || down < -SLOP || area.scrollTop > 0) from = null
      if (!from || down < SLOP) return false
    }
    distance = Math.max(1, down - SLOP)
    onPull(distance)
    return true
  }
  const end = (released: boolean) => {
    if (distance > 0) onRelease(released ? distance : 0)
    from = null
    distance = 0
  }

  const stop = new AbortController()
  const { signal } = stop
  const on = <K extends keyof HTMLElementEventMap>(
    kind: K,
    handle: (event: HTMLElementEventMap[K]) => void,
  ) => area.addEventListener(kind, handle, { signal, passive: kind !== 'touchmove' })
  on('touchstart', ({ touches, target }) => {
    if (!touches[0] || !target || touches.length > 1) return end(false)
    begin(touches[0].clientX, touches[0].clientY, target)
    // A load may take the touched row away during the pull.
    whenLifted(target, ({ type }) => end(type === 'touchend'))
  })
  on('touchmove', (event) => {
    const touch = event.touches[0]
    // A prevented event means that a list inside the area has taken the touch.
    if (touch && !event.defaultPrevented && move(touch.clientX, touch.clientY) && event.cancelable)
      event.preventDefault()
  })

  on('mousedown', (event) => mouse && event.button === 0 && begin(event.clientX, event.clientY, event.target))
  const view = area.ownerDocument
  view.addEventListener('mousemove', (event) => event.buttons === 1 && move(event.clientX, event.clientY), {
    signal,
  })
  view.addEventListener(
    'mouseup',
    () => {
      // The browser sends a click at the end of a pull; nothing may react to it.
      if (distance > 0) view.addEventListener('click', swallow, { capture: true, once: true })
      setTimeout(() => view.removeEventListener('click', swallow, true))
      end(true)
    },
    { signal },
  )
  return () => {
    stop.abort()
    end(false)
  }
}

/** Whether no element between the touched one and the area could still scroll back. */
function isAtTop(target: EventTarget | null, area: HTMLElement): boolean {
  for (let element = target instanceof Element ? target : null; element; element = element.parentElement) {
    if (element.scrollTop > 0) return false
    if (element === area) return true
  }
  return true
}

function swallow(event: Event): void {
  event.stopPropagation()
  event.preventDefault()
}
