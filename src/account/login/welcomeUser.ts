import { currentSessionProvider } from '~/core/session'
import { sleep } from '~/core/signals'
import { showToast } from '~/ui/feedback/toast'
import { routeAfterLogin } from '../session/postLoginRoute'

const READING_MS = 500

/** Says that the login has succeeded, and goes on to the user's next page. */
export async function welcomeUser(words: string, page: AbortSignal): Promise<void> {
  // The route guard may have opened the main page by now, and closed the login page.
  showToast(words, 1000)
  await sleep(READING_MS, page).catch(() => {})
  // The guard doesn't open the registration: a new user who has gone back would stand on a main page that never loads.
  if (!page.aborted || currentSessionProvider.state?.regComplete === false) routeAfterLogin()
}
