import { log } from '../../log'
import type { Box, Boxes, BoxListener, BoxOptions, BoxValue } from '../../Platform'
import { openChannel } from '../openChannel'
import { BoxDatabase, databaseName, type StoredValue } from './BoxDatabase'
import { LeftChanges } from './LeftChanges'
import { type BoxChange, StoredBox } from './StoredBox'
import { hasCiphers, Vault } from './Vault'
import { VitalKeys } from './VitalKeys'

/** The time after which the app starts without the database, unless something vital is stored there. */
const OPEN_MS = 5000

/** The news of a saved box, which a window sends to the others. */
interface Written {
  readonly box: string
  readonly changed: BoxChange
}

/** Key-value boxes in the browser's database. They are in memory alone where there is no database or it is full. */
export class BrowserBoxes implements Boxes {
  readonly #database: BoxDatabase
  readonly #vitalKeys: VitalKeys
  readonly #left: LeftChanges
  readonly #open = new Map<string, Promise<StoredBox>>()
  /** Whether there is no database, so that boxes live only as long as the page. */
  #inMemory = false
  /** Boxes with vital values that have not reached the disk. */
  readonly #unsaved = new Set<string>()
  readonly #otherWindows: BroadcastChannel | null

  constructor(profile = '') {
    const name = databaseName(profile)
    this.#database = new BoxDatabase(name)
    this.#vitalKeys = new VitalKeys(`${name}.vital`)
    this.#left = new LeftChanges(name)
    this.#otherWindows = openChannel(name)
  }

  /** Whether there is a database. Known once a box has been opened. */
  get hasDatabase(): boolean {
    return !this.#inMemory
  }

  get durable(): boolean {
    return !this.#inMemory && this.#unsaved.size === 0 && hasCiphers()
  }

  /** Opens the database, and so finds out whether this browser stores anything at all. */
  async #connect(): Promise<void> {
    if (this.#inMemory) return
    let timer: ReturnType<typeof setTimeout> | undefined
    const late = new Promise<never>((_, reject) => {
      if (this.#vitalKeys.areStored) return
      timer = setTimeout(
        () => reject(new DOMException('The database does not open', 'TimeoutError')),
        OPEN_MS,
      )
    })
    try {
      await Promise.race([this.#database.connect(), late])
    } catch (error) {
      if (isWithoutStorage(error)) this.#inMemory = true
    } finally {
      clearTimeout(timer)
    }
  }

  open(name: string, options: BoxOptions = {}): Promise<Box> {
    const open = this.#open.get(name) ?? this.#load(name, options)
    this.#open.set(name, open)
    open.catch(() => this.#open.delete(name))
    return open
  }

  async #load(name: string, options: BoxOptions): Promise<StoredBox> {
    await this.#connect()
    if (this.#inMemory) return new StoredBox(new Map())

    const stored = await this.#database.readAll(name)
    const vault = stored.some((entry) => entry.sealed) ? await Vault.find(this.#database) : null
    const read = await Promise.all(stored.map((entry) => readValue(entry, vault)))
    const values = new Map(read.filter((entry) => entry !== null))
    for (const key of options.vitalKeys ?? []) this.#vitalKeys.note(key, values.has(key))
    const save = async (changed: BoxChange) => {
      try {
        await this.#save(name, options, changed)
        this.#unsaved.delete(name)
        this.#left.remove(name, changed.keys())
        this.#otherWindows?.postMessage({ box: name, changed } satisfies Written)
      } catch (error) {
        if (options.vitalKeys?.some((key) => changed.has(key))) this.#unsaved.add(name)
        throw error
      }
    }
    const box = new StoredBox(values, save, (key) => this.#read(name, key))
    this.#makeUpFor(name, box, options)
    return box
  }

  async #read(name: string, key: string): Promise<BoxValue | undefined> {
    const entry = await this.#database.read(name, key)
    return entry && (await readValue(entry, await Vault.find(this.#database)))?.[1]
  }

  async #save(name: string, { secretKeys = [], vitalKeys = [] }: BoxOptions, changed: BoxChange) {
    const put: StoredValue[] = []
    const remove: string[] = []
    // Asked for each time: the user may have cleared the browser's data, and with them the key.
    const hasSecrets = [...changed].some(([key, value]) => value !== undefined && secretKeys.includes(key))
    const vault = hasSecrets ? await Vault.open(this.#database) : null
    for (const [key, value] of changed) {
      if (value === undefined) remove.push(key)
      else if (!secretKeys.includes(key)) put.push({ box: name, key, value })
      else {
        const sealed = await vault?.seal(name, key, value)
        // Without ciphers a secret stays in memory, and its old value from an earlier session must be removed.
        if (sealed) put.push(sealed)
        else remove.push(key)
      }
    }
    // New vital keys are noted before the write and removed keys after it. A key that is noted too long only costs
    // time; a missing note could cost the login.
    const isPut = (key: string) => put.some((value) => value.key === key)
    for (const key of vitalKeys) if (isPut(key)) this.#vitalKeys.note(key, true)
    try {
      await this.#database.write(name, { put, remove })
    } catch (error) {
      // A full disk takes removals all the same, or somebody who has logged out could come back.
      if (remove.length > 0) await this.#database.write(name, { remove })
      throw error
    }
    for (const key of vitalKeys) if (!isPut(key) && changed.has(key)) this.#vitalKeys.note(key, false)
  }

  /** Saves what an earlier page could not save before it was left, and keeps what this one will leave, but no secret. */
  #makeUpFor(name: string, box: StoredBox, { secretKeys = [] }: BoxOptions): void {
    for (const [key, value] of this.#left.of(name))
      void (value === undefined ? box.remove(key) : box.put(key, value))
    const keep = () => {
      const open = [...box.unsaved].filter(([key, value]) => value === undefined || !secretKeys.includes(key))
      this.#left.add(name, new Map(open))
    }
    // The window hears both events after the app's own listeners, which store their last changes. In the background it
    // hears only that the page goes.
    globalThis.addEventListener?.('visibilitychange', keep)
    globalThis.addEventListener?.('pagehide', keep)
  }

  async delete(name: string): Promise<void> {
    const open = this.#open.get(name)
    this.#open.delete(name)
    await open?.then(
      (box) => box.discard(),
      () => {},
    )
    this.#unsaved.delete(name)
    this.#left.clear(name)
    if (this.#inMemory) return
    try {
      await this.#database.write(name, { clear: true })
    } catch {
      await this.#database
        .destroy()
        .then(() => this.#database.connect())
        .catch(() => {
          this.#inMemory = true
        })
    }
  }

  onWrittenElsewhere(name: string, listener: BoxListener, signal?: AbortSignal): void {
    const hear = ({ data }: MessageEvent<Written>) => {
      if (data.box === name) data.changed.forEach((value, key) => void listener(key, value))
    }
    this.#otherWindows?.addEventListener('message', hear, { signal })
  }
}

/** Reads a value; null when it is damaged, so that the others can still be used. */
async function readValue(entry: StoredValue, vault: Vault | null): Promise<[string, BoxValue] | null> {
  if (!entry.sealed) return [entry.key, entry.value as BoxValue]
  try {
    if (vault) return [entry.key, await vault.unseal(entry)]
    log.error(`Nothing can open the value of ${entry.key}`)
  } catch (error) {
    log.error(`The value of ${entry.key} is damaged`, error)
  }
  return null
}

function isWithoutStorage(error: unknown): boolean {
  const names = [
    'SecurityError',
    'InvalidStateError',
    'QuotaExceededError',
    'NotAllowedError',
    'TimeoutError',
  ]
  // A browser that forbids storage may throw as soon as `indexedDB` is read; such an error has one of these names.
  return (error instanceof DOMException && names.includes(error.name)) || typeof indexedDB === 'undefined'
}
