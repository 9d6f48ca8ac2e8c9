import { openOutside } from '../openOutside'
import type { Channel } from './Channel'

/**
 * Closes and leaves the app, and opens other addresses. A page cannot close itself, so it gives way to a page that says
 * so and leads back.
 */
export const app: Channel = () => ({
  quit: () => location.assign('/closed.html'),
  leave: () => history.back(),
  open: ({ url }) => openOutside(url),
})
