import { perWorld } from '../world'
import { demoPeople, relations } from './relations'

/** Pairs of people of whom one has done something to the other, such as blocked them. */
class Pairs {
  readonly #pairs = new Set<string>()

  has(one: number, other: number): boolean {
    return this.#pairs.has(`${one} ${other}`)
  }

  /** Whether one of the two has done it to the other. */
  between(one: number, other: number): boolean {
    return this.has(one, other) || this.has(other, one)
  }

  set(one: number, other: number, done: boolean): void {
    if (done) this.#pairs.add(`${one} ${other}`)
    else this.#pairs.delete(`${one} ${other}`)
  }
}

/** Who has blocked whom. Neither of the two can write to the other then. */
export const blocks = perWorld(() => new Pairs())
/** Who has greeted whom from the home page. People who know each other need no greeting. */
export const greetings = perWorld((world) => {
  const pairs = new Pairs()
  for (const { id } of demoPeople(world))
    for (const friend of relations(world).friendsOf(id)) pairs.set(id, friend.id, true)
  return pairs
})
/** Who has written to whom since the first greeting. */
export const letters = perWorld((world) => {
  const pairs = new Pairs()
  world.on('messageSent', ({ from, to }) => pairs.set(from, to, true))
  return pairs
})
