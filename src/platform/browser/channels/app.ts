import { openOutside } from '../openOutside'
import type { Channel } from './Channel'

/** The app as a whole. A page cannot close itself: it gives way to one that says so and leads back. */
export const app: Channel = () => ({
  quit: () => location.assign('/closed.html'),
  leave: () => history.back(),
  open: ({ url }) => openOutside(url),
})
