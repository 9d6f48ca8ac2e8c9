import { CITIES } from '~/platform/browser/channels/nearestCity'
import type { Person } from './Person'
import { SeededRandom } from './random'

export interface Position {
  readonly latitude: number
  readonly longitude: number
}

const KM_PER_DEGREE = 111.2

/** Somewhere in the person's city, always at the same place. */
export function positionOf(person: Person): Position | null {
  const city = CITIES.find(([, name]) => name === `${person.city}市`)
  if (!city) return null
  const [, , latitude, longitude] = city
  const random = new SeededRandom(person.id)
  return {
    latitude: latitude + (random.next() - 0.5) * 0.16,
    longitude: longitude + (random.next() - 0.5) * 0.2,
  }
}

export function kilometres(a: Position, b: Position): number {
  const squeeze = Math.cos((((a.latitude + b.latitude) / 2) * Math.PI) / 180)
  return KM_PER_DEGREE * Math.hypot(a.latitude - b.latitude, (a.longitude - b.longitude) * squeeze)
}

export function distanceText(one: Person, other: Person): string {
  const [from, to] = [positionOf(one), positionOf(other)]
  if (!from || !to) return ''
  const way = kilometres(from, to)
  return `${way < 100 ? way.toFixed(1) : Math.round(way)}km`
}
