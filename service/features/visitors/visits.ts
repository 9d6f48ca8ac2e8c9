import type { Person } from '../../people/Person'
import { blocks } from '../../people/pairs'
import { wasHere } from '../../people/presence'
import { acquaintancesOf, demoPeople } from '../../people/relations'
import { perWorld, type World } from '../../world'

/** A person who has looked at a user's page, once or more. */
interface Visitor {
  readonly id: number
  /** The time of the latest look, in ms since the epoch. */
  readonly time: number
  readonly count: number
  /** Whether the user hasn't seen this visit in the list of visitors yet. */
  readonly isNew: boolean
}

const MINUTE = 60_000

class Visits {
  readonly #byHost = new Map<number, readonly Visitor[]>()

  constructor(private readonly world: World) {}

  /** The visitors of a user, the latest first. */
  of(hostId: number): readonly Visitor[] {
    return this.#byHost.get(hostId) ?? []
  }

  /**
   * Notes a visit, but none between two people of whom one has blocked the other: with the name and portrait in the list
   * a blocked person could still say something, and whoever comes to take the block back would be seen.
   */
  add(visitor: Person, host: Person, { time = this.world.now(), isNew = true } = {}): void {
    if (visitor.id === host.id || visitor.kind !== 'human') return
    if (blocks(this.world).between(visitor.id, host.id)) return
    wasHere(visitor, time)
    const before = this.of(host.id)
    const count = 1 + (before.find(({ id }) => id === visitor.id)?.count ?? 0)
    const others = before.filter(({ id }) => id !== visitor.id)
    this.#byHost.set(host.id, [{ id: visitor.id, time, count, isNew }, ...others])
  }

  /** Removes the visits of two people to each other. */
  removeBetween(one: number, other: number): void {
    for (const host of [one, other]) {
      const others = this.of(host).filter(({ id }) => id !== one && id !== other)
      this.#byHost.set(host, others)
    }
  }

  markSeen(hostId: number): void {
    this.#byHost.set(
      hostId,
      this.of(hostId).map((visitor) => ({ ...visitor, isNew: false })),
    )
  }
}

/** Who has looked at whose page. Demo users begin with visitors. */
export const visits = perWorld((world: World) => {
  const all = new Visits(world)
  for (const host of demoPeople(world)) {
    const visitors = acquaintancesOf(world, host, 26)
    for (const [i, visitor] of visitors.entries()) {
      const ago = visitors.length - 1 - i
      const time = world.now() - (7 + 16 * ago + 3 * ago ** 3) * MINUTE
      for (let look = (visitor.id + host.id) % 4; look >= 0; look--) {
        all.add(visitor, host, { time, isNew: ago < 9 })
      }
    }
  }
  return all
})
