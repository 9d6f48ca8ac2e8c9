import type { Person } from '../../people/Person'
import { perWorld, type World } from '../../world'

const shares = perWorld(() => new Map<number, string[]>())

/** What a person has shared in WeChat, such as "Activity party WeChat". */
export const sharesOf = (world: World, { id }: Pick<Person, 'id'>): readonly string[] =>
  shares(world).get(id) ?? []

export function addShare(world: World, person: Person, what: string): void {
  shares(world).set(person.id, [...sharesOf(world, person), what])
}
