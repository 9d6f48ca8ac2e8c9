import { log } from '~/platform/log'
import type { BoxValue } from '~/platform/Platform'
import { isJsonMap, type Json, type JsonMap } from './json'
import { KeyValueStore } from './KeyValueStore'

/**
 * Work that has to be finished when the app ends before it is done: it stands in the device's store until then. Each
 * entry has a key of its own there, so that no window of a browser writes over what another one keeps.
 */
export class KeptList {
  constructor(
    private readonly key: string,
    /** What the log says when the disk is full; the app goes on without the entry. */
    private readonly failure: string,
  ) {}

  /** Of everybody who uses the device. */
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

  /** Runs when another window has done the work. This one still has the entry as it was. */
  onRemovedElsewhere(id: string, run: () => void): void {
    KeyValueStore.onWrittenElsewhere(this.#keyOf(id), (value) => value === undefined && run())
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
