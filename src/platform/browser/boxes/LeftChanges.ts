import type { BoxValue } from '../../Platform'
import { webStorage } from '../webStorage'
import type { BoxChange } from './StoredBox'

/**
 * Changes of boxes that were not on disk yet when their page was left, as a reload in the moment of a tap can do. They
 * wait in the browser's small store, which writes at once, until a page has saved them.
 */
export class LeftChanges {
  readonly #storage = webStorage('localStorage')

  constructor(private readonly name: string) {}

  of(box: string): BoxChange {
    const left: [string, BoxValue | null][] = JSON.parse(this.#storage?.getItem(this.#keyOf(box)) ?? '[]')
    return new Map(left.map(([key, value]) => [key, value ?? undefined]))
  }

  add(box: string, changes: BoxChange): void {
    if (changes.size > 0) this.#write(box, new Map([...this.of(box), ...changes]))
  }

  /** Forgets changes of these keys, which have been saved. */
  remove(box: string, keys: Iterable<string>): void {
    const left = new Map(this.of(box))
    if (left.size === 0) return
    for (const key of keys) left.delete(key)
    if (left.size > 0) this.#write(box, left)
    else this.clear(box)
  }

  clear(box: string): void {
    this.#storage?.removeItem(this.#keyOf(box))
  }

  #write(box: string, left: BoxChange): void {
    const entries = [...left].map(([key, value]) => [key, value ?? null])
    try {
      this.#storage?.setItem(this.#keyOf(box), JSON.stringify(entries))
    } catch {
      // The store is full, so the page's last changes may be lost.
    }
  }

  #keyOf(box: string): string {
    return `${this.name}.left.${box}`
  }
}
