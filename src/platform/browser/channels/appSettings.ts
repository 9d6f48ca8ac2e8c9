import type { Channel } from './Channel'

export const appSettings: Channel = ({ permissions }) => ({
  openSystemSettings: () => permissions.openAppSettings(),
})
