import { userScope } from '~/core/userScope'
import { log } from '~/platform/log'
import { locationOf, newPageKey, type Page, type SavedPage } from './Page'
import type { PageStack } from './PageStack'

/** What stands in the browser's history behind each address: the whole stack as it was there. */
interface Entry {
  /** Changes with the user, so that nobody returns to the pages of another. */
  readonly era: string
  readonly pages: readonly SavedPage[]
}

const TRAVEL_MS = 500

/**
 * Keeps the browser's history in step with the page stack. The stack leads: it changes at once, and the
 * history follows by itself as soon as the browser lets it. Entry 0 is the floor below the first page, so
 * that the back key is heard there too; entry n holds the stack of n pages.
 */
export class BrowserHistory {
  readonly #stack: PageStack
  readonly #window: Window
  readonly #leave: () => void
  #era = newPageKey()
  /** The keys of the pages along the history, also of those that lie ahead. */
  #trail: readonly string[] = []
  #position = 0
  #travel: ReturnType<typeof setTimeout> | null = null
  #failedTravels = 0
  /** The user has gone back from the last page, and the browser has not left. */
  #resting = false

  /** `leave` runs when the user goes back from the last page. */
  constructor(stack: PageStack, window: Window, leave: () => void) {
    this.#stack = stack
    this.#window = window
    this.#leave = leave
  }

  /** The pages of before a reload, or those that the address asks for. */
  saved(): readonly SavedPage[] {
    const entry = this.#entry(this.#window.history.state)
    if (entry) {
      this.#era = entry.era
      this.#land(entry)
      return entry.pages
    }
    const { pathname, search } = this.#window.location
    if (pathname === '/' && search === '') return []
    const main = { key: newPageKey(), location: pathname === '/' ? `/${search}` : '/' }
    return pathname === '/' ? [main] : [main, { key: newPageKey(), location: pathname + search }]
  }

  follow(): () => void {
    const onPop = (event: PopStateEvent) => this.#moved(event.state)
    const onTouch = () => {
      if (!this.#resting) return
      this.#resting = false
      this.#sync()
    }
    this.#window.addEventListener('popstate', onPop)
    this.#window.addEventListener('pointerdown', onTouch)
    const stops = [
      this.#stack.subscribe(() => {
        this.#resting = false
        this.#failedTravels = 0
        this.#sync()
      }),
      userScope.onEnd(() => {
        this.#era = newPageKey()
      }),
    ]
    this.#sync()
    return () => {
      this.#window.removeEventListener('popstate', onPop)
      this.#window.removeEventListener('pointerdown', onTouch)
      for (const stop of stops) stop()
    }
  }

  /** Takes the history one step nearer to the stack; the next step follows when the browser has moved. */
  #sync(): void {
    if (this.#travel || this.#resting || this.#stack.isWaiting) return
    if (!this.#entry(this.#window.history.state)) this.#write('replaceState', [])
    const { pages } = this.#stack
    let common = 0
    while (common < pages.length && pages[common]?.key === this.#trail[common]) common++
    if (common !== this.#position) {
      this.#go(common - this.#position)
      return
    }
    if (common === pages.length) {
      const entry = this.#entry(this.#window.history.state)
      const top = pages.at(-1)
      if (top && entry?.pages.at(-1)?.location !== locationOf(top)) this.#write('replaceState', pages)
      return
    }
    for (let depth = common + 1; depth <= pages.length; depth++)
      this.#write('pushState', pages.slice(0, depth))
    this.#trail = pages.map((page) => page.key)
    this.#position = pages.length
  }

  #go(delta: number): void {
    if (this.#failedTravels > 2) return
    this.#travel = setTimeout(() => {
      this.#travel = null
      this.#failedTravels++
      this.#sync()
    }, TRAVEL_MS)
    this.#window.history.go(delta)
  }

  #moved(state: unknown): void {
    const entry = this.#entry(state)
    const travelled = this.#travel !== null
    if (this.#travel) clearTimeout(this.#travel)
    this.#travel = null
    this.#failedTravels = 0
    if (!entry) {
      // An address of someone else's making, such as a "#" link: it becomes the place of the page on top.
      this.#write('replaceState', this.#stack.pages)
      this.#trail = this.#stack.pages.map((page) => page.key)
      this.#position = this.#trail.length
      return
    }
    this.#land(entry)
    if (!travelled) this.#follow(entry)
    if (!this.#resting) this.#sync()
  }

  /** The user has moved through the history: the stack goes along, as far as pages and dialogs allow. */
  #follow({ era, pages }: Entry): void {
    const stack = this.#stack
    if (!pages.every((page, i) => page.key === stack.pages[i]?.key)) {
      if (era === this.#era) stack.restore(pages)
      return
    }
    while (stack.pages.length > pages.length) {
      const outcome = stack.back()
      if (outcome === 'closed' && stack.pages.length > 1) continue
      if (outcome !== 'nothing left') return
      this.#resting = true
      this.#leave()
      return
    }
  }

  #land({ pages }: Entry): void {
    const keys = pages.map((page) => page.key)
    if (!keys.every((key, i) => key === this.#trail[i])) this.#trail = keys
    this.#position = keys.length
  }

  #write(method: 'pushState' | 'replaceState', pages: readonly Page[]): void {
    const entry: Entry = { era: this.#era, pages: pages.map(savedPage) }
    const top = pages.at(-1)
    try {
      this.#window.history[method](entry, '', top ? locationOf(top) : '/')
    } catch (error) {
      // Too many entries in a short time: the pages work all the same.
      log.error('The browser refuses an entry in its history', error)
    }
  }

  #entry(state: unknown): Entry | null {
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
