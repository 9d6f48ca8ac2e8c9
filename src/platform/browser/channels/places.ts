import { isOhos } from '../../current'
import { wgs84ToGcj02 } from '../../wgs84ToGcj02'
import { nearestCity } from './nearestCity'

const SEARCH_MS = 10_000

/** The phone's position and its city. */
export async function findMe(): Promise<object> {
  const { latitude, longitude } = await currentPosition()
  const place = nearestCity(latitude, longitude)
  // Android's positioning gives the coordinates that Chinese maps use, HarmonyOS's the plain ones.
  return { ...(isOhos() ? { latitude, longitude } : wgs84ToGcj02(latitude, longitude)), ...place }
}

/** Finds places. A browser knows none, so the service asks the map service, with a key of its own. */
export async function findPlaces(address: string, wanted: Record<string, unknown>): Promise<unknown> {
  const query = new URLSearchParams(Object.entries(wanted).map(([name, value]) => [name, String(value)]))
  const answer = await fetch(`${address}?${query}`, { signal: AbortSignal.timeout(SEARCH_MS) })
  return answer.ok ? answer.json() : null
}

function currentPosition(): Promise<GeolocationCoordinates> {
  return new Promise((resolve, reject) => {
    navigator.geolocation.getCurrentPosition(
      ({ coords }) => resolve(coords),
      ({ code, message }) => reject(new Error(`${code}: ${message}`)),
      { timeout: 14_000, maximumAge: 60_000 },
    )
  })
}
