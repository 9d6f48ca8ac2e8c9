import type { Person } from './Person'

/** People of one city live a few kilometres apart, others hundreds: always the same for two of them. */
export function distanceText(one: Person, other: Person): string {
  const mixed = (Math.min(one.id, other.id) * 31 + Math.max(one.id, other.id) * 17) % 997
  return one.city === other.city ? `${(1 + mixed / 60).toFixed(1)}km` : `${120 + mixed}km`
}
