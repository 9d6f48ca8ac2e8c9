import { Value } from '~/core/Notifier'
import { hasRealKeyboard } from '~/ui/helpers/hasRealKeyboard'

/** The least height of a keyboard, in pixels. Smaller things are the browser's own bars. */
const SMALLEST = 120
/** The longest time that a keyboard takes to open, in ms. */
const LATEST_MS = 500

interface Keyboard {
  /** The keyboard's height in pixels; 0 while it is closed. */
  readonly height: number
  /** The part of the height that covers the page. By the rest the page has become smaller. */
  readonly overlap: number
  /** The height of the keyboard when it was last open. */
  readonly last: number
}

/**
 * The phone's keyboard while a message is written. Its size is calculated, since browsers only tell how much room is
 * left.
 */
export const keyboard = new Value<Keyboard>({ height: 0, overlap: 0, last: 0 })

/**
 * Whether a chat's own field has the focus, which only that of the chat in front can have. For a field of another page or
 * of a dialog the browser makes room by itself.
 */
const isWriting = () => document.activeElement?.matches('[data-message-field]') ?? false
const full = { width: 0, height: 0 }

function measure(view: VisualViewport): void {
  const { innerWidth, innerHeight } = window
  // While the page is zoomed, the sizes say nothing about the keyboard.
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
  // Some browsers push the page up to show the text field, although it is above the keyboard already.
  if (overlap > 0 && view.offsetTop > 0) window.scrollTo(0, 0)
}

/** Follows the keyboard's size until the returned function is called. */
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

/** Runs the function once the keyboard is open, or at once when none is expected. */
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
