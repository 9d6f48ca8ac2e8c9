import { openOutside } from '../openOutside'
import type { Channel } from './Channel'

/**
 * Closes and leaves the app, and opens other addresses. A page cannot close itself, so it gives way to a page that says
 * so and leads back.
 */
export const app: Channel = () => ({
  quit() {
    // Whoever goes back from there may get this page as it was left, with nothing in it that goes on.
    addEventListener('pageshow', ({ persisted }) => persisted && location.reload())
    location.assign('/closed.html')
  },
  leave: () => history.back(),
  open: ({ url }) => openOutside(url),
})
