import { userScope } from '~/core/userScope'
import { log } from '~/platform/log'
import type { Frames } from './frames'
import { withoutForeignWords } from './location'
import { locationOf, newPageKey, type Page, type SavedPage } from './Page'
import type { PageStack } from './PageStack'
import { travel } from './travel'

/** What stands in the browser's history behind each address: the whole stack as it was there. */
interface Entry {
  /** Changes with the user, so that nobody returns to the pages of another, and when the history begins anew. */
  readonly era: string
  readonly pages: readonly SavedPage[]
  /** The frames that have stood here. Each may have left steps that lead nowhere once it is gone. */
  readonly frames?: readonly string[]
  /** Stands above the entry of its page while a dialog lies over a frame, so that the back key is heard. */
  readonly dialog?: boolean
}

interface Surroundings {
  /** Runs when the user goes back from the last page. */
  leave: () => void
  frames: Pick<Frames, 'on' | 'areCovered' | 'subscribe'>
}

const TRAVEL_MS = 500
const DIALOG = 'dialog'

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
  /** The keys of the pages along the history, also of those that lie ahead. */
  #trail: readonly string[] = []
  #position = 0
  #travel: ReturnType<typeof setTimeout> | null = null
  #failedTravels = 0
  /** The user has gone back from the last page, and the browser has not left. */
  #resting = false

  constructor(stack: PageStack, window: Window, around: Surroundings) {
    this.#stack = stack
    this.#window = window
    this.#around = around
  }

  /** The pages of before a reload, or those that the address asks for. */
  saved(): readonly SavedPage[] {
    const entry = this.#entry()
    if (entry) {
      this.#era = entry.era
      this.#land(entry)
      return entry.pages
    }
    const { pathname, search } = this.#window.location
    if (pathname === '/' && search === '') return []
    const asked = { key: newPageKey(), location: withoutForeignWords(pathname + search) }
    return pathname === '/' ? [asked] : [{ key: newPageKey(), location: '/' }, asked]
  }

  follow(): () => void {
    const onPop = (event: PopStateEvent) => this.#moved(event.state)
    const onTouch = () => {
      if (!this.#resting) return
      this.#resting = false
      this.sync()
    }
    this.#window.addEventListener('popstate', onPop)
    this.#window.addEventListener('pointerdown', onTouch)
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
      this.#window.removeEventListener('pointerdown', onTouch)
      for (const stop of stops) stop()
    }
  }

  /**
   * A press on a back button of the app. Like the browser's own key it moves a web page in a frame first;
   * when that is at its beginning, the browser comes to the entry below, and the press reaches the stack.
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
    for (let level = common + 1; level <= levels.length; level++) this.#write('pushState', level)
    this.#trail = levels
    this.#position = levels.length
  }

  /** What the history should hold: a level for each page, and one for a dialog over a frame. */
  #levels(): string[] {
    const keys = this.#stack.pages.map((page) => page.key)
    return this.#around.frames.areCovered(keys.at(-1) ?? '') ? [...keys, DIALOG] : keys
  }

  /** The right entry may hold an old address, or steps of a frame that is gone. */
  #renew(): void {
    const { top } = this.#stack
    const entry = this.#entry()
    if (!top || !entry) return
    const alive = this.#around.frames.on(top.key)
    const known = entry.frames ?? []
    if (known.some((id) => !alive.includes(id))) {
      // Whoever goes one down and writes the entry anew leaves those steps behind.
      this.#trail = this.#trail.slice(0, this.#position - 1)
      this.#go(-1)
    } else if (entry.pages.at(-1)?.location !== locationOf(top) || alive.length > known.length) {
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
   * A browser keeps some fifty steps. A web page that has made more of them has pushed out the app's own entries, so
   * all of them are written once more above its steps, and nobody returns to what is left of the old ones.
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
      // An address of someone else's making, such as a "#" link: it becomes the place of the page on top.
      this.#write('replaceState', this.#stack.pages.length)
      this.#trail = this.#stack.pages.map((page) => page.key)
      this.#position = this.#trail.length
      return
    }
    const leftDialog = this.#trail[this.#position - 1] === DIALOG && !entry.dialog
    this.#land(entry)
    if (!travelled) this.#follow(entry, leftDialog)
    if (!this.#resting) this.sync()
  }

  /** The user has moved through the history: the stack goes along, as far as pages and dialogs allow. */
  #follow({ era, pages }: Entry, leftDialog: boolean): void {
    const stack = this.#stack
    if (!pages.every((page, i) => page.key === stack.pages[i]?.key)) {
      if (era === this.#era) stack.restore(pages)
      return
    }
    if (leftDialog && pages.length === stack.pages.length) {
      stack.back()
      return
    }
    while (stack.pages.length > pages.length) {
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
    // The way forward to where a dialog was would move the frame below it too.
    if (this.#trail[keys.length] === DIALOG) this.#trail = keys
  }

  #write(method: 'pushState' | 'replaceState', level: number): void {
    const pages = this.#stack.pages.slice(0, level)
    const top = pages.at(-1)
    const frames = this.#around.frames.on(top?.key ?? '')
    const entry: Entry = {
      era: this.#era,
      pages: pages.map(savedPage),
      ...(frames.length > 0 && { frames }),
      ...(level > pages.length && { dialog: true }),
    }
    try {
      this.#window.history[method](entry, '', top ? locationOf(top) : '/')
    } catch (error) {
      // Too many entries in a short time: the pages work all the same.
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

/** The browser keeps only plain values; a page that is opened again without its extra falls back. */
function cloneable(extra: unknown): unknown {
  try {
    return structuredClone(extra)
  } catch {
    return null
  }
}
