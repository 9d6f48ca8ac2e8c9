import type { Box, Boxes, BoxListener, BoxValue } from '../Platform'

export type BoxSeed = Record<string, Record<string, BoxValue>>

/** Opening a box again is the next start of the app: it holds what has reached the disk. */
export class FakeBoxes implements Boxes {
  durable = true
  /** What is on disk, by box and key. */
  readonly disk = new Map<string, Map<string, BoxValue>>()
  /** How many of the next opens fail; Infinity for all. */
  failOpens = 0
  /** Boxes that cannot be opened until they are deleted. */
  readonly damaged = new Set<string>()
  /** Writes are readable in the open box but never reach the disk. */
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
      keys: () => [...memory.keys()],
      put: (key, value) => write((values) => values.set(key, structuredClone(value))),
      remove: (key) => write((values) => values.delete(key)),
      clear: () => write((values) => values.clear()),
    }
  }

  /** What another window of the browser writes. */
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
