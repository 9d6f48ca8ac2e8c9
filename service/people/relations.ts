import { perWorld, type World } from '../world'
import type { Person } from './Person'
import { SeededRandom } from './random'

/** How close two people are. */
interface Intimacy {
  /** From 0 to 30. */
  readonly level: number
  readonly value: number
  /** How much `value` has changed in the last day. */
  readonly change: number
  /** When the two have reached each level, from 0 on, in ms since the epoch. */
  readonly reached: readonly number[]
}

const DAY = 24 * 3_600_000
const strangers: Intimacy = { level: 0, value: 0, change: 0, reached: [] }

/** How close people are to each other; the same for each of the two. */
class Relations {
  readonly #pairs = new Map<string, Intimacy>()

  constructor(private readonly now: () => number) {}

  between(one: number, other: number): Intimacy {
    return this.#pairs.get(pairOf(one, other)) ?? strangers
  }

  set(one: number, other: number, value: number, change = 0, time = this.now()): void {
    const level = Math.min(30, Math.floor(Math.sqrt(value / 10)))
    const { reached } = this.between(one, other)
    const times = Array.from({ length: level + 1 }, (_, each) => reached[each] ?? time)
    this.#pairs.set(pairOf(one, other), { level, value, change, reached: times })
  }

  end(one: number, other: number): void {
    this.#pairs.delete(pairOf(one, other))
  }

  /** The people who are close to a user, the closest first. */
  friendsOf(userId: number): { id: number; intimacy: Intimacy }[] {
    return [...this.#pairs]
      .map(([pair, intimacy]) => ({ ids: pair.split(' ').map(Number), intimacy }))
      .filter(({ ids }) => ids.includes(userId))
      .map(({ ids, intimacy }) => ({ id: ids.find((id) => id !== userId) ?? 0, intimacy }))
      .sort((a, b) => b.intimacy.value - a.intimacy.value)
  }
}

const pairOf = (one: number, other: number) => [one, other].sort((a, b) => a - b).join(' ')

/** The people whom a demo user already knows, the same at each start. */
export function acquaintancesOf(world: World, person: Person, count: number): Person[] {
  const others = [...world.people.values()].filter(
    ({ kind, sex, chatty }) => kind === 'human' && sex !== person.sex && chatty,
  )
  return new SeededRandom(person.id).sample(others, count)
}

/** The demo users: they can log in, and were here before the service started. */
export const demoPeople = (world: World): Person[] =>
  [...world.people.values()].filter(({ phone, hasPast }) => phone !== null && hasPast)

export const relations = perWorld((world) => {
  const all = new Relations(world.now)
  /** Makes two people close who have known each other for months: the closer, the longer. */
  const know = (one: Person, other: Person, value: number, change: number) =>
    all.set(one.id, other.id, value, change, world.startedAt - (60 + Math.round(3 * Math.sqrt(value))) * DAY)
  const random = new SeededRandom(99)
  const demo = demoPeople(world)
  for (const person of demo) {
    for (const friend of acquaintancesOf(world, person, 6)) {
      know(person, friend, random.between(12, 2600), random.pick([0, 6, 18, -5, 32]))
    }
  }
  const [one, two] = demo
  if (one && two) know(one, two, 1314, 52)
  return all
})
