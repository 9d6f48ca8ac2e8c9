import { CITIES } from '~/platform/browser/channels/nearestCity'
import type { Person } from './Person'
import { SeededRandom } from './random'

export interface Position {
  readonly latitude: number
  readonly longitude: number
}

const KM_PER_DEGREE = 111.2

/** Where a person is: as their phone has told, otherwise a place in their city that is always the same. */
function positionOf(person: Person): Position | null {
  if (person.position) return person.position
  const city = CITIES.find(([, name]) => name === `${person.city}市`)
  if (!city) return null
  const [, , latitude, longitude] = city
  const random = new SeededRandom(person.id)
  return {
    latitude: latitude + (random.next() - 0.5) * 0.16,
    longitude: longitude + (random.next() - 0.5) * 0.2,
  }
}

/** The distance between the user's phone and a person; null when one of the places isn't known. */
export function kilometres(me: Person, other: Person): number | null {
  const [a, b] = [me.position, positionOf(other)]
  if (!a || !b || other.kind !== 'human') return null
  const squeeze = Math.cos((((a.latitude + b.latitude) / 2) * Math.PI) / 180)
  return KM_PER_DEGREE * Math.hypot(a.latitude - b.latitude, (a.longitude - b.longitude) * squeeze)
}

/** The city where a person lives; "" when the person hides it from the user. */
export const cityText = (me: Person, other: Person): string =>
  other.wishes.hideLocation && other.id !== me.id ? '' : other.city

/** The distance to a person as every page writes it; "" when it is unknown or hidden. */
export function distanceText(me: Person, other: Person): string {
  const way = other.wishes.hideLocation ? null : kilometres(me, other)
  if (way === null) return ''
  if (way < 1) return `${Math.max(1, Math.round(way * 10)) * 100}m`
  return `${way < 100 ? way.toFixed(1) : Math.round(way)}km`
}
