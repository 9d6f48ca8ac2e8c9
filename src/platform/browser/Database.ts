import { LeftPage } from './LeftPage'

const PAUSE_MS = 100
/** How often something is tried that fails with an `UnknownError`: the next time it may work, or the disk is broken. */
const ATTEMPTS = 4

interface DatabaseOptions {
  readonly version: number
  /** Makes what a database of an earlier version doesn't have; a new one comes with version 0. */
  upgrade(db: IDBDatabase, version: number, transaction: IDBTransaction): void
  readonly durability?: IDBTransactionDurability
}

/**
 * One of the browser's databases. It connects when it is needed, and again after the browser has closed it, which WebKit
 * does in the background without an event. Once a newer app has upgraded it, this one goes on with it as it is.
 */
export class Database {
  #connection: Promise<IDBDatabase> | null = null
  readonly #page = new LeftPage(() => this.close())

  constructor(
    private readonly name: string,
    private readonly options: DatabaseOptions,
  ) {}

  /** Opens the database, if it isn't open. `pause` is a time to wait before. */
  connect(pause = 0): Promise<IDBDatabase> {
    if (this.#connection) return this.#connection
    const connection = this.#open(pause, () => this.#letGo(connection))
    this.#connection = connection
    connection.catch(() => this.#letGo(connection))
    return connection
  }

  /** Closes the connection until the next transaction. */
  close(): void {
    if (this.#connection) this.#letGo(this.#connection)
  }

  /** Deletes the whole database, when it cannot be read any more. */
  async destroy(): Promise<void> {
    this.close()
    await answered(indexedDB.deleteDatabase(this.name))
  }

  /**
   * Runs a transaction and gives what `work` has given, once all of it is written. If the connection was closed under it,
   * or the disk was too slow for the browser, nothing has been read or written, and it runs again. Whoever comes later
   * waits for the same new connection, so changes keep their order.
   */
  async run<T>(
    stores: string | string[],
    mode: IDBTransactionMode,
    work: (transaction: IDBTransaction) => T | Promise<T>,
  ): Promise<T> {
    for (let attempt = 1; ; attempt++) {
      await this.#page.shown
      const connection = this.connect(attempt > 1 ? PAUSE_MS : 0)
      const outcome = await this.#transact(await connection, stores, mode, work)
      if ('result' in outcome) return outcome.result
      if (!isPassing(outcome.interruption, attempt)) throw outcome.interruption
      this.#letGo(connection)
    }
  }

  /** Lets the browser finish a transaction of `run` that has all its requests; see `LeftPage`. */
  protected commit(transaction: IDBTransaction): void {
    this.#page.commit(transaction)
  }

  /** Rejects when `work` has failed. An interruption is the browser's: it tells why nothing was read or written. */
  async #transact<T>(
    db: IDBDatabase,
    stores: string | string[],
    mode: IDBTransactionMode,
    work: (transaction: IDBTransaction) => T | Promise<T>,
  ): Promise<{ result: T } | { interruption: unknown }> {
    let transaction: IDBTransaction
    try {
      transaction = db.transaction(stores, mode, { durability: this.options.durability })
    } catch (interruption) {
      return { interruption }
    }
    this.#page.add(transaction)
    const isWritten = new Promise<boolean>((resolve) => {
      transaction.oncomplete = () => resolve(true)
      transaction.onabort = () => resolve(false)
    })
    try {
      const result = await work(transaction)
      if (await isWritten) return { result }
    } catch (error) {
      // When the browser has aborted the transaction, its requests don't know why: on a full disk they say `AbortError`.
      const isOwn = abort(transaction) || (await isWritten)
      if (isOwn && isNamed(error, 'UnknownError')) return { interruption: error }
      if (isOwn) throw error
    }
    return { interruption: transaction.error ?? new DOMException('Given up', 'AbortError') }
  }

  async #open(pause: number, closed: () => void): Promise<IDBDatabase> {
    if (pause > 0) await new Promise((next) => setTimeout(next, pause))
    let version: number | undefined = this.options.version
    for (let attempt = 1; ; attempt++) {
      try {
        const opening = indexedDB.open(this.name, version)
        opening.onupgradeneeded = ({ oldVersion }) =>
          this.options.upgrade(opening.result, oldVersion, opening.transaction!)
        const db = await answered(opening)
        db.onclose = closed
        db.onversionchange = closed
        return db
      } catch (error) {
        if (isNamed(error, 'VersionError')) {
          // A newer app has upgraded the database, in another window or before its operator went back to this one.
          version = undefined
          continue
        }
        if (!isNamed(error, 'UnknownError') || attempt === ATTEMPTS) throw error
        await new Promise((next) => setTimeout(next, PAUSE_MS))
      }
    }
  }

  #letGo(connection: Promise<IDBDatabase>): void {
    if (connection === this.#connection) this.#connection = null
    connection.then(
      (db) => db.close(),
      () => {},
    )
  }
}

const isNamed = (error: unknown, ...names: string[]) =>
  error instanceof DOMException && names.includes(error.name)

/** Whether a new connection may help after an interruption. On a full disk it doesn't. */
function isPassing(error: unknown, attempt: number): boolean {
  if (isNamed(error, 'UnknownError')) return attempt < ATTEMPTS
  return isNamed(error, 'InvalidStateError', 'AbortError', 'TimeoutError')
}

/** Aborts a transaction; false when it has ended already. */
function abort(transaction: IDBTransaction): boolean {
  try {
    transaction.abort()
    return true
  } catch {
    return false
  }
}

export function answered<T>(request: IDBRequest<T>): Promise<T> {
  return new Promise((resolve, reject) => {
    request.onsuccess = () => resolve(request.result)
    request.onerror = () => reject(request.error)
  })
}
