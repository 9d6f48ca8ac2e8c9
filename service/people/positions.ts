import { CITIES } from '~/platform/browser/channels/nearestCity'
import type { Person } from './Person'
import { SeededRandom } from './random'

export interface Position {
  readonly latitude: number
  readonly longitude: number
}

const KM_PER_DEGREE = 111.2

/** Where somebody is: as their phone has told, else always at the same place in their city. */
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

/** From the user's phone to somebody; null while the phone has told no place. */
export function kilometres(me: Person, other: Person): number | null {
  const [a, b] = [me.position, positionOf(other)]
  if (!a || !b || other.kind !== 'human') return null
  const squeeze = Math.cos((((a.latitude + b.latitude) / 2) * Math.PI) / 180)
  return KM_PER_DEGREE * Math.hypot(a.latitude - b.latitude, (a.longitude - b.longitude) * squeeze)
}

/** Where somebody lives, as the user may know it; "" when the other hides it. */
export const cityText = (me: Person, other: Person): string =>
  other.wishes.hideLocation && other.id !== me.id ? '' : other.city

/** The same as every page writes it, "" for an unknown distance. */
export function distanceText(me: Person, other: Person): string {
  const way = other.wishes.hideLocation ? null : kilometres(me, other)
  if (way === null) return ''
  if (way < 1) return `${Math.max(1, Math.round(way * 10)) * 100}m`
  return `${way < 100 ? way.toFixed(1) : Math.round(way)}km`
}
