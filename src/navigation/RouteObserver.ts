import { log } from '~/platform/log'
import type { Page } from './Page'

/** The events of a page's life. */
export interface RouteSubscriber {
  /** The page has been opened; called at once on subscribing. */
  didPush?(): void
  /** Another page has covered this one. */
  didPushNext?(): void
  /** The page above has closed, and this one is shown again. */
  didPopNext?(): void
  /** The page has been closed. */
  didPop?(): void
}

/** Tells pages when they are covered and shown again, and logs each move. */
export class RouteObserver {
  readonly #subscribers = new Map<string, Set<RouteSubscriber>>()

  subscribe(page: Pick<Page, 'key'>, subscriber: RouteSubscriber): () => void {
    const subscribers = this.#subscribers.get(page.key) ?? new Set()
    this.#subscribers.set(page.key, subscribers)
    if (!subscribers.has(subscriber)) {
      subscribers.add(subscriber)
      subscriber.didPush?.()
    }
    return () => {
      subscribers.delete(subscriber)
      if (subscribers.size === 0) this.#subscribers.delete(page.key)
    }
  }

  changed(before: readonly Page[], pages: readonly Page[], gone: readonly Page[]): void {
    const old = before.at(-1)
    const top = pages.at(-1)
    for (const page of gone) this.#tell(page, 'didPop')
    if (!top || old?.key === top.key) return
    const has = (list: readonly Page[], page: Page) => list.some((one) => one.key === page.key)
    if (has(before, top)) {
      log(`didPop → ${nameOf(top)}`)
      this.#tell(top, 'didPopNext')
    } else {
      const covers = old === undefined || has(pages, old)
      log(`${covers ? 'didPush' : 'didReplace'} → ${nameOf(top)}`)
      if (old && covers) this.#tell(old, 'didPushNext')
    }
  }

  #tell(page: Page, event: keyof RouteSubscriber): void {
    for (const subscriber of [...(this.#subscribers.get(page.key) ?? [])]) {
      try {
        subscriber[event]?.()
      } catch (error) {
        log.error(`${nameOf(page)} failed on ${event}`, error)
      }
    }
  }
}

/** A page's name for the log: the first part of its path. What follows may be a person's id. */
const nameOf = (page: Page): string => (page.path === '/' ? 'home' : (page.path.split('/')[1] ?? ''))
