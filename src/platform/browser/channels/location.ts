import { isAllowed } from '../../Platform'
import type { Channel } from './Channel'

/** Positions from the browser. Only `userTriggered` calls may make it ask the user. */
export const location: Channel = ({ permissions }) => {
  const places = () => import('./places')
  const mayTell = async () => isAllowed(await permissions.status('location'))
  return {
    privacyAgreed: () => null,
    checkPermission: mayTell,
    async getLocation({ promptMode }) {
      return promptMode === 'userTriggered' || (await mayTell()) ? (await places()).findMe() : null
    },
    queryNearbyPois: async ({ lat, lng }) => (await places()).findPlaces({ lat, lng }),
    queryPois: async ({ lat, lng, keyword }) => (await places()).findPlaces({ lat, lng, keyword }),
  }
}
