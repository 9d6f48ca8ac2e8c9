import { LeftPage } from '../LeftPage'

const VALUES = 'values'
const KEYS = 'keys'
const RETRY_MS = 100

/** A value of a box as it is stored; a secret value is stored only encrypted. */
export interface StoredValue {
  box: string
  key: string
  value?: unknown
  sealed?: { iv: Uint8Array<ArrayBuffer>; data: ArrayBuffer }
}

interface DatabaseChange {
  /** Whether everything that was in the box is removed first. */
  readonly clear?: boolean
  readonly put?: StoredValue[]
  readonly remove?: string[]
}

/** The name of the database; each profile has its own. */
export const databaseName = (profile: string): string => (profile ? `app-${profile}` : 'app')

/** The browser's database below the boxes. It connects when it is needed, and again after the browser has closed it. */
export class BoxDatabase {
  #connection: Promise<IDBDatabase> | null = null
  /** The open database, once `#connection` has resolved. */
  #db: IDBDatabase | null = null
  readonly #page = new LeftPage(() => {
    this.#connection?.then((db) => this.#letGo(db)).catch(() => {})
  })

  constructor(private readonly name: string) {}

  async readAll(box: string): Promise<StoredValue[]> {
    return (await this.#run(VALUES, 'readonly', (store) => store.getAll(keysOf(box)))).result
  }

  async read(box: string, key: string): Promise<StoredValue | undefined> {
    return (await this.#run(VALUES, 'readonly', (store) => store.get([box, key]))).result
  }

  /** Writes a change in one transaction: after a crash either all of it is there or nothing. */
  async write(box: string, { clear = false, put = [], remove = [] }: DatabaseChange): Promise<void> {
    await this.#run(VALUES, 'readwrite', (store) => {
      if (clear) store.delete(keysOf(box))
      for (const key of remove) store.delete([box, key])
      for (const value of put) store.put(value)
      this.#page.commit(store.transaction)
    })
  }

  async findKey(name: string): Promise<CryptoKey | null> {
    const { result } = await this.#run(KEYS, 'readonly', (store) => store.get(name))
    return result instanceof CryptoKey ? result : null
  }

  /**
   * The cryptographic key under this name. If there is none yet, `candidate` becomes the key, even when two tabs ask at
   * once.
   */
  async keyOr(name: string, candidate: CryptoKey): Promise<CryptoKey> {
    let kept: unknown
    let refusal: unknown
    await this.#run(KEYS, 'readwrite', (store) => {
      const asked = store.get(name)
      asked.onsuccess = () => {
        kept = asked.result
        try {
          if (!(kept instanceof CryptoKey)) store.put(candidate, name)
        } catch (error) {
          // Some browsers store no keys. The error is thrown later, since here it would look like an interruption.
          refusal = error
        }
      }
    })
    if (refusal) throw refusal
    return kept instanceof CryptoKey ? kept : candidate
  }

  /** Deletes the whole database, when it cannot be read any more. */
  async destroy(): Promise<void> {
    await this.#connection?.then(
      (db) => this.#letGo(db),
      () => {},
    )
    await answered(indexedDB.deleteDatabase(this.name))
  }

  connect(): Promise<IDBDatabase> {
    this.#connection ??= this.#open().catch((error) => {
      this.#connection = null
      throw error
    })
    return this.#connection
  }

  async #open(): Promise<IDBDatabase> {
    const opening = indexedDB.open(this.name, 1)
    opening.onupgradeneeded = () => {
      opening.result.createObjectStore(VALUES, { keyPath: ['box', 'key'] })
      opening.result.createObjectStore(KEYS)
    }
    const db = await answered(opening)
    this.#db = db
    db.onclose = () => this.#letGo(db)
    db.onversionchange = () => this.#letGo(db)
    return db
  }

  #letGo(db: IDBDatabase): void {
    db.close()
    if (db !== this.#db) return
    this.#db = null
    this.#connection = null
  }

  /**
   * Runs a transaction and gives what `work` has returned; its requests have their results by then. If the connection was
   * closed under it, or the disk was too slow for the browser, nothing has been read or written, and it runs again after
   * a pause.
   */
  async #run<T>(storeName: string, mode: IDBTransactionMode, work: (store: IDBObjectStore) => T): Promise<T> {
    for (;;) {
      await this.#page.shown
      const db = await this.connect()
      try {
        return await this.#transact(db, storeName, mode, work)
      } catch (error) {
        if (!isInterrupted(error)) throw error
        this.#letGo(db)
        await new Promise((next) => setTimeout(next, RETRY_MS))
      }
    }
  }

  #transact<T>(
    db: IDBDatabase,
    storeName: string,
    mode: IDBTransactionMode,
    work: (store: IDBObjectStore) => T,
  ): Promise<T> {
    return new Promise((resolve, reject) => {
      const transaction = db.transaction(storeName, mode, { durability: 'strict' })
      this.#page.add(transaction)
      transaction.onabort = () => reject(transaction.error ?? new DOMException('Given up', 'AbortError'))
      const done = work(transaction.objectStore(storeName))
      transaction.oncomplete = () => resolve(done)
    })
  }
}

const isInterrupted = (error: unknown) =>
  error instanceof DOMException && ['InvalidStateError', 'AbortError', 'TimeoutError'].includes(error.name)

function keysOf(box: string): IDBKeyRange {
  return IDBKeyRange.bound([box], [box, []])
}

function answered<T>(request: IDBRequest<T>): Promise<T> {
  return new Promise((resolve, reject) => {
    request.onsuccess = () => resolve(request.result)
    request.onerror = () => reject(request.error)
  })
}
