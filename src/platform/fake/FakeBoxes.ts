import type { Box, Boxes, BoxListener, BoxValue } from '../Platform'

export type BoxSeed = Record<string, Record<string, BoxValue>>

/**
 * Boxes in memory. Opening a box again is like the next start of the app: the box has the values that have reached the
 * disk.
 */
export class FakeBoxes implements Boxes {
  durable = true
  /** The values on the disk, by box and key. */
  readonly disk = new Map<string, Map<string, BoxValue>>()
  /** The number of calls of `open` that will fail; Infinity for all. */
  failOpens = 0
  /** Boxes that cannot be opened until they are deleted. */
  readonly damaged = new Set<string>()
  /** Whether writes never reach the disk; the open box has them all the same. */
  dropWrites = false
  readonly deleted: string[] = []
  readonly #elsewhere = new Map<BoxListener, { name: string; signal?: AbortSignal }>()

  constructor(seed: BoxSeed = {}) {
    for (const [name, values] of Object.entries(seed)) this.disk.set(name, new Map(Object.entries(values)))
  }

  async open(name: string): Promise<Box> {
    if (this.failOpens > 0) {
      this.failOpens--
      throw new Error(`Box ${name} cannot be opened`)
    }
    if (this.damaged.has(name)) throw new Error(`Box ${name} is damaged`)
    const disk = this.disk.get(name) ?? new Map<string, BoxValue>()
    this.disk.set(name, disk)
    const memory = new Map(disk)
    const write = async (change: (values: Map<string, BoxValue>) => void) => {
      change(memory)
      if (!this.dropWrites) change(disk)
    }
    return {
      get: (key) => memory.get(key),
      readAnew: async (key) => disk.get(key),
      keys: () => [...memory.keys()],
      put: (key, value) => write((values) => values.set(key, structuredClone(value))),
      remove: (key) => write((values) => values.delete(key)),
    }
  }

  /** Writes a value as another window of the browser would. */
  writeElsewhere(name: string, key: string, value?: BoxValue): void {
    for (const [hear, { name: heard, signal }] of this.#elsewhere) {
      if (heard === name && !signal?.aborted) hear(key, value)
    }
  }

  onWrittenElsewhere(name: string, listener: BoxListener, signal?: AbortSignal): void {
    this.#elsewhere.set(listener, { name, signal })
  }

  async delete(name: string): Promise<void> {
    this.deleted.push(name)
    this.damaged.delete(name)
    this.disk.delete(name)
  }
}
