type Transaction = Pick<IDBTransaction, 'abort' | 'addEventListener'>

/**
 * In WebKit what a page has left unfinished in a database holds up every page after it, for as long as the browser keeps
 * the first one for the back key: such a page gives up its transactions, and does them again when it is shown.
 */
export class LeftPage {
  readonly #running = new Set<Transaction>()
  readonly #givenUp = new WeakSet<Transaction>()
  #shown: Promise<void> | null = null

  constructor(private readonly disconnect: () => void) {}

  /** Pending while the browser keeps the page for the back key. */
  get shown(): Promise<void> {
    this.#shown ??= this.#follow()
    return this.#shown
  }

  add(transaction: Transaction): void {
    this.#running.add(transaction)
    for (const end of ['complete', 'abort'])
      transaction.addEventListener(end, () => this.#running.delete(transaction))
  }

  /**
   * Lets the browser finish a transaction that has all its requests: otherwise they are lost when the page is closed in
   * the next moment. In WebKit the page could no longer give it up.
   */
  commit(transaction: IDBTransaction): void {
    if (!isWebKit()) transaction.commit()
  }

  hasGivenUp(transaction: Transaction): boolean {
    return this.#givenUp.has(transaction)
  }

  async #follow(): Promise<void> {
    if (!isWebKit()) return
    addEventListener('pagehide', ({ persisted }) => {
      if (!persisted) return
      this.#shown = new Promise((shown) => {
        addEventListener('pageshow', () => shown(), { once: true })
      })
      for (const transaction of this.#running) this.#giveUp(transaction)
      this.disconnect()
    })
  }

  #giveUp(transaction: Transaction): void {
    try {
      transaction.abort()
      this.#givenUp.add(transaction)
    } catch {
      // The transaction is being written already, which no longer needs the page.
    }
  }
}

const isWebKit = () => globalThis.navigator?.vendor?.startsWith('Apple') === true
