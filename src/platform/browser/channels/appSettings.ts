import { platform } from '../../current'
import type { Channel } from './Channel'

export const appSettings: Channel = () => ({
  openSystemSettings: () => platform.permissions.openAppSettings(),
  // A browser has one place for all its permissions.
  openLocationSettings: () => platform.permissions.openAppSettings(),
  isLocationServiceOn: () => 'geolocation' in navigator,
})
