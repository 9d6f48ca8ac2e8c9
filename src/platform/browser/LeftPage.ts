import { isWebKit } from './isWebKit'

/**
 * Ends a page's open transactions when the user leaves it, for WebKit. WebKit keeps a page for the back key, and an
 * unfinished transaction in it would block the database for every later page. The transactions are done again when the
 * page is shown.
 */
export class LeftPage {
  readonly #running = new Set<IDBTransaction>()
  #shown: Promise<void> | null = null

  constructor(private readonly disconnect: () => void) {}

  /** Resolves when the page is shown; pending while the browser keeps it for the back key. */
  get shown(): Promise<void> {
    this.#shown ??= this.#follow()
    return this.#shown
  }

  add(transaction: IDBTransaction): void {
    this.#running.add(transaction)
    for (const end of ['complete', 'abort'])
      transaction.addEventListener(end, () => this.#running.delete(transaction))
  }

  /**
   * Lets the browser finish a transaction that has all its requests, which would be lost if the page was closed in the
   * next moment. Not in WebKit, where the page could then no longer abort it.
   */
  commit(transaction: IDBTransaction): void {
    if (!isWebKit()) transaction.commit()
  }

  async #follow(): Promise<void> {
    if (!isWebKit()) return
    addEventListener('pagehide', ({ persisted }) => {
      if (!persisted) return
      this.#shown = new Promise((shown) => {
        addEventListener('pageshow', () => shown(), { once: true })
      })
      for (const transaction of this.#running) giveUp(transaction)
      this.disconnect()
    })
  }
}

function giveUp(transaction: IDBTransaction): void {
  try {
    transaction.abort()
  } catch {
    // The transaction is being written already, which no longer needs the page.
  }
}
