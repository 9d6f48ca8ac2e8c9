import { log } from '~/platform/log'
import type { BoxValue } from '~/platform/Platform'
import { isJsonMap, type Json, type JsonMap } from './json'
import { KeyValueStore } from './KeyValueStore'

/** Work that has to be finished when the app ends before it is done: it stands in the device's store until then. */
export class KeptList {
  constructor(
    private readonly key: string,
    /** What the log says when the disk is full; the app goes on without the entry. */
    private readonly failure: string,
  ) {}

  /** Of everybody who uses the device. */
  get entries(): readonly JsonMap[] {
    const value = KeyValueStore.current.read(this.key)
    return Array.isArray(value) ? (value as Json[]).filter(isJsonMap) : []
  }

  add(entry: { readonly id: string; readonly [key: string]: unknown }): Promise<void> {
    return this.#write([...this.entries, entry])
  }

  remove(id: string): Promise<void> {
    return this.#write(this.entries.filter((entry) => entry.id !== id))
  }

  async #write(entries: readonly object[]): Promise<void> {
    try {
      await KeyValueStore.current.write(this.key, entries as BoxValue[])
    } catch (error) {
      log.error(this.failure, error)
    }
  }
}
