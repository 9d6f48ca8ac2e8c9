import type { Channel } from './Channel'

export const permission: Channel = ({ permissions }) => ({
  status: ({ kind }) => permissions.status(kind),
  request: ({ kinds }) => permissions.request(...kinds),
  openAppSettings: () => permissions.openAppSettings(),
})
