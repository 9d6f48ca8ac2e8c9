import { Value } from '~/core/Notifier'

/** Less than this is a browser's own bar that comes and goes. */
const SMALLEST = 120
/** A keyboard that has not come after this does not come at all. */
const LATEST_MS = 500

interface Keyboard {
  /** Of the phone's keyboard now; 0 when there is none. */
  readonly height: number
  /** How much of it lies over the page: the rest has made the page smaller. */
  readonly overlap: number
  /** As high as it was when it was last there. */
  readonly last: number
}

/** The phone's keyboard, told from the room that it takes. */
export const keyboard = new Value<Keyboard>({ height: 0, overlap: 0, last: 0 })

/** Keys that one can feel: they leave the whole screen to the page. */
export const hasRealKeyboard = (): boolean => matchMedia('(hover: hover) and (pointer: fine)').matches

const isWriting = () => document.activeElement?.matches('input, textarea') ?? false
const full = { width: 0, height: 0 }

function measure(view: VisualViewport): void {
  const { innerWidth, innerHeight } = window
  // A page that has been zoomed tells nothing.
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
  // Some browsers push the page up to show the field, which stands above the keyboard already.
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

/** Runs once the keyboard that has just been called is there; at once when none is to be expected. */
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
