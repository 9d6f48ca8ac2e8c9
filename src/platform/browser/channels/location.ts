import { platform } from '../../current'
import { isAllowed } from '../../Platform'
import type { Channel } from './Channel'

/** Positions from the browser. Only `userTriggered` calls may make it ask the user. */
export const location: Channel = ({ addresses }) => {
  const places = () => import('./places')
  const findPlaces = async (wanted: Record<string, unknown>) =>
    (await places()).findPlaces(addresses.places, wanted)
  const mayTell = async () => isAllowed(await platform.permissions.status('location'))
  return {
    privacyAgreed: () => null,
    checkPermission: mayTell,
    async getLocation({ promptMode }) {
      return promptMode === 'userTriggered' || (await mayTell()) ? (await places()).findMe() : null
    },
    queryNearbyPois: ({ lat, lng }) => findPlaces({ lat, lng }),
    queryPois: ({ lat, lng, keyword }) => findPlaces({ lat, lng, keyword }),
  }
}
