import type { Channel } from './Channel'

export const appSettings: Channel = ({ permissions }) => ({
  openSystemSettings: () => permissions.openAppSettings(),
  // A browser has one place for all its permissions.
  openLocationSettings: () => permissions.openAppSettings(),
  isLocationServiceOn: () => 'geolocation' in navigator,
})
