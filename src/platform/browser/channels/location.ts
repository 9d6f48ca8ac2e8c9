import { isOhos } from '../../current'
import { isAllowed } from '../../Platform'
import { wgs84ToGcj02 } from '../../wgs84ToGcj02'
import type { Channel } from './Channel'

/** Positions from the browser. Only `userTriggered` calls may make it ask the user. */
export const location: Channel = ({ permissions }) => ({
  privacyAgreed: () => null,
  checkPermission: async () => isAllowed(await permissions.status('location')),

  async getLocation({ promptMode }) {
    if (promptMode !== 'userTriggered' && !isAllowed(await permissions.status('location'))) return null
    const { latitude, longitude } = await currentPosition()
    const { nearestCity } = await import('./nearestCity')
    const place = nearestCity(latitude, longitude)
    // Android's positioning gives the coordinates that Chinese maps use, HarmonyOS's the plain ones.
    return { ...(isOhos() ? { latitude, longitude } : wgs84ToGcj02(latitude, longitude)), ...place }
  },

  // Places need a map service, which a browser has none of.
  queryNearbyPois: () => null,
  queryPois: () => null,
})

function currentPosition(): Promise<GeolocationCoordinates> {
  return new Promise((resolve, reject) => {
    navigator.geolocation.getCurrentPosition(
      ({ coords }) => resolve(coords),
      ({ code, message }) => reject(new Error(`${code}: ${message}`)),
      { timeout: 14_000, maximumAge: 60_000 },
    )
  })
}
