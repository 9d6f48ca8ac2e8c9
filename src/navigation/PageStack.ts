import { Notifier } from '~/core/Notifier'
import { log } from '~/platform/log'
import { locationOf, newPageKey, type Page, type SavedPage, splitLocation } from './Page'
import type { RouteObserver } from './RouteObserver'

export interface PageStackState {
  /** The open pages from the bottom up; the last one is shown. */
  readonly pages: readonly Page[]
  /** The page that has just been closed and is sliding out. */
  readonly leaving: Page | null
}

interface Surroundings {
  /** The location to open in place of this one; null when this one may be opened. */
  redirect(path: string): string | null
  /** Closes the dialog or sheet on top; false when there is none. */
  closeLayer(): boolean
  /** Whether a page may come back by itself, after a reload or on the browser's forward key. */
  mayReturn(path: string): boolean
  /** Whether the page at this path may be open only once. */
  isOnce(path: string): boolean
  observer: RouteObserver
}

/** The result of a press on the back key. */
export type BackOutcome = 'handled' | 'closed' | 'nothing left'

/**
 * The pages of the app, one on top of the other. Covered pages stay alive. The stack knows no browser and
 * no view: `BrowserHistory` follows it, `PageStackView` draws it.
 */
export class PageStack extends Notifier<PageStackState> {
  readonly #around: Surroundings
  readonly #owners = new Map<string, { controller: AbortController; resolve: (result: unknown) => void }>()
  readonly #backHandlers = new Map<string, (() => boolean)[]>()
  #waiting: readonly SavedPage[] = []

  constructor(around: Surroundings) {
    super({ pages: [], leaving: null })
    this.#around = around
  }

  get pages(): readonly Page[] {
    return this.state.pages
  }
  get top(): Page | undefined {
    return this.pages.at(-1)
  }
  /** Whether pages from before a reload still wait for the end of the start. */
  get isWaiting(): boolean {
    return this.#waiting.length > 0
  }

  /** Shows the first page; the pages from before a reload follow as soon as the guard lets them. */
  start(saved: readonly SavedPage[] = []): void {
    this.#waiting = saved
    this.go('/')
    this.#resume()
  }

  /**
   * Puts a page on top. Resolves with the value with which the page was closed; undefined when the user went back, or
   * when the page was not opened. Of a page that may be open only once, the copy below closes; the pages above that copy
   * stay.
   */
  push<R = unknown>(location: string, extra: unknown = null): Promise<R | undefined> {
    const target = this.#allowed(location)
    const { path } = splitLocation(target)
    // The main page exists once, at the bottom of the stack. When the guard leads to another page than was asked for,
    // no page stays below it.
    if (path === '/' || (target !== location && path !== '/feature-unavailable')) {
      this.go(target)
      return Promise.resolve(undefined)
    }
    const below = this.#withoutCopyOf(path)
    if (extra === null && this.top && !below.includes(this.top)) return Promise.resolve(undefined)
    const page = this.#make({ location: target, extra: target === location ? extra : null }, true)
    const result = new Promise<unknown>((resolve) => {
      this.#own(page).resolve = resolve
    })
    this.#show([...below, page])
    return result as Promise<R | undefined>
  }

  /** Closes the page on top with a result. When it was the only page, the main page opens. */
  pop(result?: unknown): void {
    if (this.top) this.close(this.top.key, result)
  }

  /** Closes one page, which may be covered. Does nothing when the page is closed already. */
  close(key: string, result?: unknown): void {
    const page = this.pages.find((one) => one.key === key)
    if (!page) return
    if (this.pages.length === 1) {
      this.go('/')
      return
    }
    const wasTop = page === this.top
    this.#show(
      this.pages.filter((one) => one !== page),
      { leaving: wasTop ? page : null, result },
    )
    if (wasTop) this.recheck()
  }

  /** Closes all pages above the page with this path; false when there is no such page. */
  returnTo(path: string): boolean {
    const at = this.pages.findLastIndex((page) => page.path === path)
    if (at < 0) return false
    const pages = this.pages.slice(0, at + 1)
    if (pages.length < this.pages.length) this.#show(pages, { leaving: this.top })
    return true
  }

  /** Closes the page on top and opens another in its place, without a slide. */
  replaceTop(location: string): void {
    const target = this.#allowed(location)
    if (target !== location || this.pages.length < 2) this.go(target)
    else {
      const below = this.#withoutCopyOf(splitLocation(location).path).filter((page) => page !== this.top)
      this.#show([...below, this.#make({ location }, false)])
    }
  }

  /** Changes with what an open page comes back after a reload. The page stays alive. */
  change(key: string, change: Partial<Pick<Page, 'query' | 'extra'>>): void {
    this.patch({ pages: this.pages.map((page) => (page.key === key ? { ...page, ...change } : page)) })
  }

  /** Replaces the whole stack by one page. If the lowest page is the wanted one, it stays alive. */
  go(location: string, extra: unknown = null): void {
    const target = this.#allowed(location)
    const { path, query } = splitLocation(target)
    const lowest = this.pages[0]
    if (lowest?.path !== path) {
      this.#show([this.#make({ location: target, extra }, false)])
      return
    }
    const same = lowest.query === query && extra === null
    if (same && this.pages.length === 1) return
    this.#show([same ? lowest : { ...lowest, query, extra }])
  }

  /**
   * Answers the back key: closes a dialog or sheet if one is open; otherwise the page may handle the key; otherwise the
   * page closes.
   */
  back(): BackOutcome {
    if (this.#around.closeLayer()) return 'handled'
    const { top } = this
    if (!top) return 'nothing left'
    for (const handle of [...(this.#backHandlers.get(top.key) ?? [])].reverse())
      if (handle()) return 'handled'
    if (this.pages.length > 1) {
      this.close(top.key)
      return 'closed'
    }
    if (splitLocation(this.#allowed('/')).path === top.path) return 'nothing left'
    this.go('/')
    return 'closed'
  }

  /**
   * Sets a function that is called before the back key closes the page; true keeps the page open. Returns a function
   * that removes it.
   */
  onBack(key: string, handle: () => boolean): () => void {
    const handlers = this.#backHandlers.get(key) ?? []
    this.#backHandlers.set(key, handlers)
    handlers.push(handle)
    return () => {
      const at = handlers.indexOf(handle)
      if (at >= 0) handlers.splice(at, 1)
    }
  }

  /** Opens saved pages again in their old order; pages that are still open stay as they are. */
  restore(saved: readonly SavedPage[]): void {
    const pages: Page[] = []
    for (const one of saved) {
      const open = this.pages[pages.length]
      if (open?.key === one.key) pages.push(open)
      else if (this.#mayReturn(one.location)) pages.push(this.#make(one, false))
      else break
    }
    if (pages.length > 0) this.#show(pages)
  }

  /** Runs the guard again after a login, a logout or a change of the lock for children. */
  recheck(): void {
    const { top } = this
    if (!top) return
    const mayStay = (page: Page) => this.#allowed(locationOf(page)) === locationOf(page)
    if (!mayStay(top)) this.go(this.#allowed(locationOf(top)))
    else if (!this.pages.every(mayStay)) this.#show(this.pages.filter(mayStay))
    this.#resume()
  }

  /** Removes a closed page that has slid out of sight. */
  forget(page: Page): void {
    if (this.state.leaving === page) this.patch({ leaving: null })
  }

  #resume(): void {
    if (!this.isWaiting || this.top?.path === '/welcome') return
    const saved = this.#waiting
    this.#waiting = []
    if (this.top?.path === '/') this.restore(saved)
    // The browser's history was not written while saved pages waited. An empty change makes it catch up.
    this.patch({})
  }

  /** The open pages without the one at this path, if it may be open only once. */
  #withoutCopyOf(path: string): readonly Page[] {
    return this.#around.isOnce(path) ? this.pages.filter((page) => page.path !== path) : this.pages
  }

  #mayReturn(location: string): boolean {
    return this.#around.mayReturn(splitLocation(location).path) && this.#allowed(location) === location
  }

  #allowed(location: string): string {
    let target = location
    for (let turn = 0; turn < 5; turn++) {
      const next = this.#around.redirect(splitLocation(target).path)
      if (next === null || next === target) return target
      target = next
    }
    log.error(`The guard sends ${splitLocation(location).path} round in a circle`)
    return target
  }

  #make(
    { key = newPageKey(), location, extra = null }: Partial<SavedPage> & { location: string },
    slides: boolean,
  ): Page {
    const controller = new AbortController()
    this.#owners.set(key, { controller, resolve: () => {} })
    return { key, ...splitLocation(location), extra, slides, opened: false, signal: controller.signal }
  }

  #own(page: Page) {
    const owner = this.#owners.get(page.key)
    if (!owner) throw new Error(`Page ${page.path} has no owner`)
    return owner
  }

  #show(
    next: readonly Page[],
    { leaving = null, result }: { leaving?: Page | null; result?: unknown } = {},
  ): void {
    const before = this.pages
    const pages = next.map((page, i) =>
      i < next.length - 1 || page.opened ? page : { ...page, opened: true },
    )
    const kept = new Set(pages.map((page) => page.key))
    this.publish({ pages, leaving })
    const gone = before.filter((page) => !kept.has(page.key)).reverse()
    for (const page of gone) {
      const { controller, resolve } = this.#own(page)
      this.#owners.delete(page.key)
      this.#backHandlers.delete(page.key)
      controller.abort(new DOMException('The page has been closed', 'AbortError'))
      resolve(result)
    }
    this.#around.observer.changed(before, pages, gone)
  }
}
