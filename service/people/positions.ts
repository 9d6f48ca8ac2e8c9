import { CITIES } from '~/platform/browser/channels/nearestCity'
import type { World } from '../world'
import type { Person } from './Person'
import { blocks } from './pairs'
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

/**
 * A place to about a kilometre. Phones can invent where they are: with the true distances from a few places anybody could
 * be found at home.
 */
const rounded = ({ latitude, longitude }: Position): Position => ({
  latitude: Math.round(latitude * 100) / 100,
  longitude: Math.round(longitude * 100) / 100,
})

/**
 * The distance between the user's phone and a person; null when one of the places isn't known, or is hidden from the
 * user.
 */
export function kilometres(world: World, me: Person, other: Person): number | null {
  const place = positionOf(other)
  const isHidden = other.wishes.hideLocation || blocks(world).has(other.id, me.id)
  if (!me.position || !place || isHidden || other.kind !== 'human') return null
  const [a, b] = [rounded(me.position), rounded(place)]
  const squeeze = Math.cos((((a.latitude + b.latitude) / 2) * Math.PI) / 180)
  return KM_PER_DEGREE * Math.hypot(a.latitude - b.latitude, (a.longitude - b.longitude) * squeeze)
}

/** The city where a person lives; "" when the person hides it from the user. */
export const cityText = (me: Person, other: Person): string =>
  other.wishes.hideLocation && other.id !== me.id ? '' : other.city

/** The distance to a person as every page writes it; "" when it is unknown or hidden. */
export function distanceText(world: World, me: Person, other: Person): string {
  const way = kilometres(world, me, other)
  if (way === null) return ''
  if (way < 1) return '1km内'
  return `${way < 100 ? way.toFixed(1) : Math.round(way)}km`
}
