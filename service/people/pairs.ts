import { perWorld, type World } from '../world'
import type { Person } from './Person'
import { relations } from './relations'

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
/** Who has greeted whom from the home page. */
export const greetings = perWorld(() => new Pairs())
/** Whether a user has greeted somebody. People who know each other need no greeting. */
export const hasGreeted = (world: World, me: Person, { id }: Person): boolean =>
  greetings(world).has(me.id, id) || relations(world).between(me.id, id).value > 0
/** Who has written to whom since the first greeting. */
export const letters = perWorld((world) => {
  const pairs = new Pairs()
  world.on('messageSent', ({ from, to }) => pairs.set(from, to, true))
  return pairs
})
