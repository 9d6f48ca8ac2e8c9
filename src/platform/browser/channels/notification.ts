import type { LocalNotification } from '../../Platform'
import type { Channel } from './Channel'

export const notification: Channel = ({ notifications }) => ({
  show: (notification) => notifications.show(notification as LocalNotification),
  cancel: ({ id }) => notifications.cancel(id),
})
