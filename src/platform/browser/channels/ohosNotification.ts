import { platform } from '../../current'
import type { Channel } from './Channel'

export const ohosNotification: Channel = () => ({
  initialize: () => null,
  requestEnableNotification: async () =>
    (await platform.permissions.request('notification')).notification === 'granted',
})
