import type { Channel } from './Channel'

export const ohosNotification: Channel = ({ permissions }) => ({
  initialize: () => null,
  requestEnableNotification: async () =>
    (await permissions.request('notification')).notification === 'granted',
})
