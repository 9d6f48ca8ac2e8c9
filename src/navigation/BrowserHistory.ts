import { readStoredUserId } from '~/core/KeyValueStore'
import { userScope } from '~/core/userScope'
import { log } from '~/platform/log'
import type { Frames } from './frames'
import { withoutForeignWords } from './location'
import { locationOf, newPageKey, type Page, type SavedPage } from './Page'
import type { PageStack } from './PageStack'
import { travel } from './travel'

/** The data of one entry in the browser's history: the whole page stack as it was at that address. */
interface Entry {
  /**
   * An id that changes with the user, so that nobody returns to another user's pages, and when the history begins anew.
   */
  readonly era: string
  /** The id of the user whose pages these are; null while nobody is logged in. */
  readonly user: number | null
  readonly pages: readonly SavedPage[]
  /**
   * The ids of frames that have stood on the page on top. Each may have left steps in the history that lead nowhere
   * once the frame is gone.
   */
  readonly frames?: readonly string[]
  /**
   * Whether this is the extra entry for a dialog that lies over a frame. Without it the back key would move the frame.
   */
  readonly dialog?: boolean
}

interface Surroundings {
  /** Called when the user goes back from the last page. */
  leave: () => void
  frames: Pick<Frames, 'on' | 'areCovered' | 'subscribe'>
}

const TRAVEL_MS = 500
const DIALOG = 'dialog'
/** What browsers count as a touch. One that scrolls ends with another event, and doesn't count. */
const touches = ['pointerup', 'keydown'] as const

/**
 * Keeps the browser's history in step with the page stack. The stack leads: it changes at once, and the
 * history follows by itself as soon as the browser lets it. Entry 0 is the floor below the first page, so
 * that the back key is heard there too; entry n holds the stack of n pages.
 */
export class BrowserHistory {
  readonly #stack: PageStack
  readonly #window: Window
  readonly #around: Surroundings
  #era = newPageKey()
  /** The keys of the pages along the history, including those that lie ahead. */
  #trail: readonly string[] = []
  #position = 0
  #travel: ReturnType<typeof setTimeout> | null = null
  #failedTravels = 0
  /** Whether the user has gone back from the last page, but the browser has not left the app. */
  #resting = false
  /**
   * Whether the user has touched nothing since the browser's back key. Chromium's key passes over all entries of a page
   * that adds one in that time, and so leaves the app: new entries wait for the next touch.
   */
  #untouched = false

  constructor(stack: PageStack, window: Window, around: Surroundings) {
    this.#stack = stack
    this.#window = window
    this.#around = around
  }

  /** The pages that were open before a reload; without a reload, the pages that the address asks for. */
  saved(): readonly SavedPage[] {
    const entry = this.#entry()
    if (entry) {
      this.#era = entry.era
      this.#land(entry)
      // A browser that has closed a tab to save memory opens it again later: somebody else may have logged in by then.
      return entry.user === readStoredUserId() ? entry.pages : []
    }
    const { pathname, search } = this.#window.location
    // The address of a phone app has settings, which ask for no page.
    const location = withoutForeignWords(pathname + search)
    if (location === '/') return []
    const asked = { key: newPageKey(), location }
    return pathname === '/' ? [asked] : [{ key: newPageKey(), location: '/' }, asked]
  }

  follow(): () => void {
    const onPop = ({ state, hasUAVisualTransition }: PopStateEvent) => {
      this.#moved(state)
      // A finger that swipes back over an iPhone has moved the page out already, which needn't slide out again.
      const { leaving } = this.#stack.state
      if (hasUAVisualTransition && leaving) this.#stack.forget(leaving)
    }
    const onTouch = () => {
      if (!this.#untouched) return
      this.#resting = false
      this.#untouched = false
      this.sync()
    }
    // Of a touch in a frame the app hears only that the focus goes there.
    const onBlur = () => this.#window.document.activeElement?.localName === 'iframe' && onTouch()
    this.#window.addEventListener('popstate', onPop)
    this.#window.addEventListener('blur', onBlur)
    for (const touch of touches) this.#window.addEventListener(touch, onTouch, true)
    const stops = [
      this.#stack.subscribe(() => {
        this.#resting = false
        this.#failedTravels = 0
        this.sync()
      }),
      this.#around.frames.subscribe(() => this.sync()),
      userScope.onEnd(() => {
        this.#era = newPageKey()
      }),
    ]
    this.sync()
    return () => {
      this.#window.removeEventListener('popstate', onPop)
      this.#window.removeEventListener('blur', onBlur)
      for (const touch of touches) this.#window.removeEventListener(touch, onTouch, true)
      for (const stop of stops) stop()
    }
  }

  /**
   * Answers a press on a back button of the app. Like the browser's own back key, it goes back in a web page that
   * stands in a frame first; when that page is at its beginning, the press reaches the stack.
   */
  back(): void {
    const top = this.#stack.top?.key ?? ''
    const { frames } = this.#around
    if (this.#travel || frames.on(top).length === 0 || frames.areCovered(top)) this.#stack.back()
    else this.#window.history.back()
  }

  /** Takes the history one step nearer to the stack; the next step follows when the browser has moved. */
  sync(): void {
    if (this.#travel || this.#resting || this.#stack.isWaiting) return
    if (!this.#entry()) this.#write('replaceState', 0)
    const levels = this.#levels()
    let common = 0
    while (common < levels.length && levels[common] === this.#trail[common]) common++
    if (common !== this.#position) {
      this.#go(common - this.#position)
      return
    }
    if (common === levels.length) {
      this.#renew()
      return
    }
    if (this.#untouched) return
    for (let level = common + 1; level <= levels.length; level++) this.#write('pushState', level)
    this.#trail = levels
    this.#position = levels.length
  }

  /** The entries that the history should have: one for each page, and one for a dialog over a frame. */
  #levels(): string[] {
    const keys = this.#stack.pages.map((page) => page.key)
    return this.#around.frames.areCovered(keys.at(-1) ?? '') ? [...keys, DIALOG] : keys
  }

  /**
   * Puts the present entry right, which may hold an old address, or may have steps of a frame that is gone above it.
   */
  #renew(): void {
    const { top } = this.#stack
    const entry = this.#entry()
    if (!top || !entry) return
    const alive = this.#around.frames.on(top.key)
    const { location, extra = null } = entry.pages.at(-1) ?? {}
    const isOld = location !== locationOf(top) || (extra !== null && top.extra === null)
    const known = entry.frames ?? []
    if (known.some((id) => !alive.includes(id))) {
      if (this.#untouched) return
      // To leave the steps of the frame behind, the history goes one entry down and writes this entry anew.
      this.#trail = this.#trail.slice(0, this.#position - 1)
      this.#go(-1)
    } else if (isOld || alive.length > known.length) {
      this.#write('replaceState', this.#position)
    }
  }

  #go(delta: number): void {
    if (this.#failedTravels > 2) return
    if (!travel(this.#window, delta)) {
      this.#beginAnew()
      return
    }
    this.#travel = setTimeout(() => {
      this.#travel = null
      this.#failedTravels++
      this.sync()
    }, TRAVEL_MS)
  }

  /**
   * Writes all entries anew. A browser keeps some fifty steps, and a web page that has made more of them has pushed out
   * the app's own entries. The new ones stand above its steps; the old ones lead nowhere any more.
   */
  #beginAnew(): void {
    this.#era = newPageKey()
    this.#write('replaceState', 0)
    this.#trail = []
    this.#position = 0
    this.sync()
  }

  #moved(state: unknown): void {
    const entry = this.#entry(state)
    const travelled = this.#travel !== null
    if (this.#travel) clearTimeout(this.#travel)
    this.#travel = null
    this.#failedTravels = 0
    if (!entry) {
      // The entry isn't the app's, but that of a "#" link, for example. It becomes the entry of the page on top.
      this.#write('replaceState', this.#stack.pages.length)
      this.#trail = this.#stack.pages.map((page) => page.key)
      this.#position = this.#trail.length
      return
    }
    const leftDialog = this.#trail[this.#position - 1] === DIALOG && !entry.dialog
    const withoutEntry = Math.max(0, this.#stack.pages.length - this.#position)
    this.#land(entry)
    if (!travelled) {
      this.#untouched = true
      this.#follow(entry, leftDialog, withoutEntry)
    }
    if (!this.#resting) this.sync()
  }

  /**
   * Takes the stack along after the user has moved through the history, as far as pages and dialogs allow.
   * `withoutEntry` pages had no entry yet: the user has gone back from the topmost of them.
   */
  #follow({ era, pages }: Entry, leftDialog: boolean, withoutEntry: number): void {
    const stack = this.#stack
    if (!pages.every((page, i) => page.key === stack.pages[i]?.key)) {
      if (era === this.#era) stack.restore(pages)
      return
    }
    if (leftDialog && pages.length === stack.pages.length) {
      stack.back()
      return
    }
    while (stack.pages.length > pages.length + withoutEntry) {
      const outcome = stack.back()
      if (outcome === 'closed' && stack.pages.length > 1) continue
      if (outcome !== 'nothing left') return
      this.#resting = true
      this.#around.leave()
      return
    }
  }

  #land({ pages, dialog }: Entry): void {
    const keys = [...pages.map((page) => page.key), ...(dialog ? [DIALOG] : [])]
    if (!keys.every((key, i) => key === this.#trail[i])) this.#trail = keys
    this.#position = keys.length
    // The entry of a dialog is forgotten once it lies ahead: going forward to it would move the frame below the dialog
    // too.
    if (this.#trail[keys.length] === DIALOG) this.#trail = keys
  }

  #write(method: 'pushState' | 'replaceState', level: number): void {
    const pages = this.#stack.pages.slice(0, level)
    const top = pages.at(-1)
    const frames = this.#around.frames.on(top?.key ?? '')
    const entry: Entry = {
      era: this.#era,
      user: readStoredUserId(),
      pages: pages.map(savedPage),
      ...(frames.length > 0 && { frames }),
      ...(level > pages.length && { dialog: true }),
    }
    try {
      this.#window.history[method](entry, '', top ? locationOf(top) : '/')
    } catch (error) {
      // Browsers refuse many entries in a short time. The pages work all the same.
      log.error('The browser refuses an entry in its history', error)
    }
  }

  #entry(state: unknown = this.#window.history.state): Entry | null {
    const entry = state as Partial<Entry> | null
    return typeof entry?.era === 'string' && Array.isArray(entry.pages) ? (entry as Entry) : null
  }
}

const saved = new WeakMap<Page, SavedPage>()
function savedPage(page: Page): SavedPage {
  let one = saved.get(page)
  if (!one) {
    one = { key: page.key, location: locationOf(page), extra: cloneable(page.extra) }
    saved.set(page, one)
  }
  return one
}

/** A copy of a page's extra that the browser can store; null when it can't. The page then opens without its extra. */
function cloneable(extra: unknown): unknown {
  try {
    return structuredClone(extra)
  } catch {
    return null
  }
}
