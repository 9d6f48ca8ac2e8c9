import type { Person } from './Person'
import { SeededRandom } from './random'

export interface Position {
  readonly latitude: number
  readonly longitude: number
}

/** Where the cities of the people lie. */
const cities: Readonly<Record<string, readonly [latitude: number, longitude: number]>> = {
  上海: [31.23, 121.47],
  北京: [39.9, 116.41],
  杭州: [30.27, 120.15],
  宁波: [29.87, 121.55],
  成都: [30.57, 104.07],
  广州: [23.13, 113.26],
  深圳: [22.54, 114.06],
  南京: [32.06, 118.8],
  苏州: [31.3, 120.58],
  武汉: [30.59, 114.31],
  长沙: [28.23, 112.94],
  西安: [34.34, 108.94],
  重庆: [29.56, 106.55],
  厦门: [24.48, 118.09],
  青岛: [36.07, 120.38],
  昆明: [24.88, 102.83],
  大连: [38.91, 121.61],
  天津: [39.13, 117.2],
}
const KM_PER_DEGREE = 111.2

/** Somewhere in the person's city, always at the same place. */
export function positionOf(person: Person): Position | null {
  const city = cities[person.city.replace(/市$/, '')]
  if (!city) return null
  const random = new SeededRandom(person.id)
  return {
    latitude: city[0] + (random.next() - 0.5) * 0.16,
    longitude: city[1] + (random.next() - 0.5) * 0.2,
  }
}

export function kilometres(a: Position, b: Position): number {
  const squeeze = Math.cos((((a.latitude + b.latitude) / 2) * Math.PI) / 180)
  return KM_PER_DEGREE * Math.hypot(a.latitude - b.latitude, (a.longitude - b.longitude) * squeeze)
}
