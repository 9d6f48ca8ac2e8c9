import { log } from '~/platform/log'
import type { BoxValue } from '~/platform/Platform'
import { isJsonMap, type Json, type JsonMap } from './json'
import { KeyValueStore } from './KeyValueStore'

/**
 * Work that must not be lost when the app ends: each piece stands in the device's store until it is done. Each entry
 * has a key of its own there, so that no window of a browser writes over what another one keeps.
 */
export class KeptList {
  constructor(
    protected readonly key: string,
    /** The words for the log when the disk is full; the app goes on without the entry. */
    private readonly failure: string,
  ) {}

  /** All entries on the device, whichever user they belong to. */
  get entries(): readonly JsonMap[] {
    const store = KeyValueStore.current
    return store
      .keys()
      .filter((key) => key.startsWith(this.#keyOf('')))
      .map((key) => store.read(key) as Json)
      .filter(isJsonMap)
  }

  add(entry: { readonly id: string; readonly [key: string]: unknown }): Promise<void> {
    return this.#save(KeyValueStore.current.write(this.#keyOf(entry.id), entry as BoxValue))
  }

  remove(id: string): Promise<void> {
    return this.#save(KeyValueStore.current.remove(this.#keyOf(id)))
  }

  /** Reads an entry that another window may have changed; null when it is no longer kept. */
  async readAnew(id: string): Promise<JsonMap | null> {
    const entry = (await KeyValueStore.current.readAnew(this.#keyOf(id))) as Json
    return isJsonMap(entry) ? entry : null
  }

  /**
   * Calls `hear` with each entry that another window keeps, and with null when that window has done it. This window's
   * own list of entries doesn't change.
   */
  followOtherWindows(hear: (id: string, entry: JsonMap | null) => void, signal: AbortSignal): void {
    const start = this.#keyOf('')
    KeyValueStore.followOtherWindows((key, value) => {
      if (key.startsWith(start))
        hear(key.slice(start.length), isJsonMap(value as Json) ? (value as JsonMap) : null)
    }, signal)
  }

  #keyOf(id: string): string {
    return `${this.key} ${id}`
  }

  async #save(written: Promise<void>): Promise<void> {
    try {
      await written
    } catch (error) {
      log.error(this.failure, error)
    }
  }
}
