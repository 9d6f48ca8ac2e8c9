import { log } from '../../log'
import type { Box, BoxValue } from '../../Platform'

/** The keys that were set, with their values, and those that were removed, with undefined. */
export type BoxChange = ReadonlyMap<string, BoxValue | undefined>

/**
 * A box with all its values in memory. Changes of one turn are saved together, and saves run one after the other.
 * Changes that could not be saved stay readable, and are part of the next save. Without `save` and `read` the box is in
 * memory alone.
 */
export class StoredBox implements Box {
  /** The changes that are being saved now. */
  #saving: BoxChange = new Map()
  #waiting = new Map<string, BoxValue | undefined>()
  #last: Promise<void> = Promise.resolve()
  #next: Promise<void> | null = null
  #discarded = false

  constructor(
    private readonly values: Map<string, BoxValue>,
    private readonly save: (change: BoxChange) => Promise<void> = async () => {},
    private readonly read: (key: string) => Promise<BoxValue | undefined> = async (key) => values.get(key),
  ) {}

  /** All changes that may not be on disk yet; a deleted box has none. */
  get unsaved(): BoxChange {
    return new Map(this.#discarded ? [] : [...this.#saving, ...this.#waiting])
  }

  get(key: string): BoxValue | undefined {
    return this.values.get(key)
  }

  async readAnew(key: string): Promise<BoxValue | undefined> {
    const { unsaved } = this
    return unsaved.has(key) ? unsaved.get(key) : this.read(key).catch(() => this.get(key))
  }

  keys(): string[] {
    return [...this.values.keys()]
  }

  put(key: string, value: BoxValue): Promise<void> {
    const copy = typeof value === 'object' ? structuredClone(value) : value
    this.values.set(key, copy)
    this.#waiting.set(key, copy)
    return this.#saved()
  }

  remove(key: string): Promise<void> {
    this.values.delete(key)
    this.#waiting.set(key, undefined)
    return this.#saved()
  }

  /** Stops saving, for a box that is being deleted. */
  async discard(): Promise<void> {
    this.#discarded = true
    await this.#last
  }

  #saved(): Promise<void> {
    this.#next ??= this.#last.then(() => this.#saveNow())
    return this.#next
  }

  async #saveNow(): Promise<void> {
    this.#last = this.#next ?? this.#last
    this.#next = null
    this.#saving = this.#waiting
    this.#waiting = new Map()
    if (this.#discarded) return
    try {
      await this.save(this.#saving)
    } catch (error) {
      log.error('A box could not be saved; its values live on in memory', error)
      this.#waiting = new Map(this.unsaved)
    }
    this.#saving = new Map()
  }
}
