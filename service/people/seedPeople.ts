import type { Person } from './Person'

/** The same people at each start. */
export function seedPeople(_now: number): Person[] {
  return []
}
