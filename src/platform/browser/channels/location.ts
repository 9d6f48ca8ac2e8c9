import { isOhos } from '../../current'
import { isAllowed } from '../../Platform'
import type { Channel } from './Channel'

const SEARCH_MS = 10_000

/** Positions from the browser. Only `userTriggered` calls may make it ask the user. */
export const location: Channel = ({ permissions }) => ({
  privacyAgreed: () => null,
  checkPermission: async () => isAllowed(await permissions.status('location')),

  async getLocation({ promptMode }) {
    if (promptMode !== 'userTriggered' && !isAllowed(await permissions.status('location'))) return null
    const { latitude, longitude } = await currentPosition()
    const [{ nearestCity }, { wgs84ToGcj02 }] = await Promise.all([
      import('./nearestCity'),
      import('../../wgs84ToGcj02'),
    ])
    const place = nearestCity(latitude, longitude)
    // Android's positioning gives the coordinates that Chinese maps use, HarmonyOS's the plain ones.
    return { ...(isOhos() ? { latitude, longitude } : wgs84ToGcj02(latitude, longitude)), ...place }
  },

  queryNearbyPois: ({ lat, lng }) => findPlaces({ lat, lng }),
  queryPois: ({ lat, lng, keyword }) => findPlaces({ lat, lng, keyword }),
})

/** A browser knows no places: the service that the page came from asks the map service, with a key of its own. */
async function findPlaces(wanted: Record<string, unknown>): Promise<unknown> {
  const query = new URLSearchParams(Object.entries(wanted).map(([name, value]) => [name, String(value)]))
  const answer = await fetch(`/map/places?${query}`, { signal: AbortSignal.timeout(SEARCH_MS) })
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
