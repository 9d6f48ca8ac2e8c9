import { answered, Database } from '../Database'

const VALUES = 'values'
const KEYS = 'keys'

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

/** The browser's database below the boxes. What it has written is on the disk. */
export class BoxDatabase extends Database {
  constructor(name: string) {
    super(name, {
      version: 1,
      upgrade(db) {
        db.createObjectStore(VALUES, { keyPath: ['box', 'key'] })
        db.createObjectStore(KEYS)
      },
      durability: 'strict',
    })
  }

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
      this.commit(store.transaction)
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
  keyOr(name: string, candidate: CryptoKey): Promise<CryptoKey> {
    return this.run(KEYS, 'readwrite', async (transaction) => {
      const store = transaction.objectStore(KEYS)
      const kept: unknown = await answered(store.get(name))
      if (kept instanceof CryptoKey) return kept
      // Some browsers store no keys, and throw here.
      store.put(candidate, name)
      return candidate
    })
  }

  async #run<T>(storeName: string, mode: IDBTransactionMode, work: (store: IDBObjectStore) => T): Promise<T> {
    return this.run(storeName, mode, (transaction) => work(transaction.objectStore(storeName)))
  }
}

function keysOf(box: string): IDBKeyRange {
  return IDBKeyRange.bound([box], [box, []])
}
