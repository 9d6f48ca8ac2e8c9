import { perWorld } from '../world'

/** Who has blocked whom. */
export class Blocks {
  readonly #pairs = new Set<string>()

  has(one: number, other: number): boolean {
    return this.#pairs.has(`${one} ${other}`)
  }

  /** Whether one of the two has blocked the other: then neither can write. */
  between(one: number, other: number): boolean {
    return this.has(one, other) || this.has(other, one)
  }

  set(one: number, other: number, blocked: boolean): void {
    if (blocked) this.#pairs.add(`${one} ${other}`)
    else this.#pairs.delete(`${one} ${other}`)
  }
}

export const blocks = perWorld(() => new Blocks())
