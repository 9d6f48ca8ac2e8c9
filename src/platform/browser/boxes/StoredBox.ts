import { log } from '../../log'
import type { Box, BoxValue } from '../../Platform'

/** The changes since the last save, in this order: everything removed, then keys set or removed. */
export interface BoxChange {
  clear: boolean
  changed: Map<string, BoxValue | undefined>
}

/**
 * A box with all its values in memory. Changes of one turn are saved together, and saves run one after the other.
 * Changes that could not be saved stay readable, and are part of the next save.
 */
export class StoredBox implements Box {
  #unsaved: BoxChange = { clear: false, changed: new Map() }
  #last: Promise<void> = Promise.resolve()
  #next: Promise<void> | null = null
  #discarded = false

  constructor(
    private readonly values: Map<string, BoxValue>,
    private readonly save: (change: BoxChange) => Promise<void>,
  ) {}

  get(key: string): BoxValue | undefined {
    return this.values.get(key)
  }

  keys(): string[] {
    return [...this.values.keys()]
  }

  put(key: string, value: BoxValue): Promise<void> {
    const copy = typeof value === 'object' ? structuredClone(value) : value
    this.values.set(key, copy)
    this.#unsaved.changed.set(key, copy)
    return this.#saved()
  }

  remove(key: string): Promise<void> {
    this.values.delete(key)
    this.#unsaved.changed.set(key, undefined)
    return this.#saved()
  }

  clear(): Promise<void> {
    this.values.clear()
    this.#unsaved = { clear: true, changed: new Map() }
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
    const change = this.#unsaved
    this.#unsaved = { clear: false, changed: new Map() }
    if (this.#discarded) return
    try {
      await this.save(change)
    } catch (error) {
      log.error('A box could not be saved; its values live on in memory', error)
      const newer = this.#unsaved
      this.#unsaved = newer.clear
        ? newer
        : { clear: change.clear, changed: new Map([...change.changed, ...newer.changed]) }
    }
  }
}
