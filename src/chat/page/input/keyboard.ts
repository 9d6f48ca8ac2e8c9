import { Value } from '~/core/Notifier'
import { hasRealKeyboard } from '~/ui/helpers/hasRealKeyboard'

/** In pixels. What takes less room is one of the browser's own bars. */
const SMALLEST = 120
/** In ms. A keyboard that is not there by then will not open. */
const LATEST_MS = 500

interface Keyboard {
  /** In pixels; 0 while the keyboard is closed. */
  readonly height: number
  /** The part that covers the page; by the rest the page has become smaller. */
  readonly overlap: number
  /** The height when it was last open. */
  readonly last: number
}

/** The phone's keyboard. Browsers only tell how much room is left. */
export const keyboard = new Value<Keyboard>({ height: 0, overlap: 0, last: 0 })

const isWriting = () => document.activeElement?.matches('input, textarea') ?? false
const full = { width: 0, height: 0 }

function measure(view: VisualViewport): void {
  const { innerWidth, innerHeight } = window
  // The sizes say nothing while the page is zoomed.
  if (view.scale > 1.01) return
  if (innerWidth !== full.width) Object.assign(full, { width: innerWidth, height: 0 })
  full.height = Math.max(full.height, innerHeight)
  const taken = Math.round(full.height - view.height)
  const height = taken >= SMALLEST && isWriting() && !hasRealKeyboard() ? taken : 0
  const overlap = height > 0 ? Math.max(0, Math.round(innerHeight - view.height)) : 0
  const { state } = keyboard
  if (height !== state.height || overlap !== state.overlap) {
    keyboard.set({ height, overlap, last: height || state.last })
  }
  // Some browsers push the page up to show the text field, though it is above the keyboard already.
  if (overlap > 0 && view.offsetTop > 0) window.scrollTo(0, 0)
}

/** Measures until the returned function is called. */
export function followKeyboard(): () => void {
  const view = window.visualViewport
  if (!view) return () => {}
  const follow = () => measure(view)
  const owner = new AbortController()
  view.addEventListener('resize', follow, { signal: owner.signal })
  view.addEventListener('scroll', follow, { signal: owner.signal })
  follow()
  return () => owner.abort()
}

/** Runs when the keyboard that is opening is there, or at once when none is expected. */
export function whenKeyboardIsUp(run: () => void): void {
  const { height, last } = keyboard.state
  if (height > 0 || last === 0) {
    run()
    return
  }
  const go = () => {
    stop()
    clearTimeout(timer)
    run()
  }
  const stop = keyboard.subscribe(go)
  const timer = setTimeout(go, LATEST_MS)
}
