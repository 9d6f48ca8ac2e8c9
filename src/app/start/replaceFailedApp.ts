import { inCallProvider } from '~/core/appState'
import { moments } from '~/core/moments'
import { userScope } from '~/core/userScope'
import { log } from '~/platform/log'

/**
 * Shows a page with a way out when the app's whole view has failed. The page stands before anything else is tried, and
 * needs nothing that could fail as well; its styles are in index.html. Then everything ends that nobody can see or stop
 * any more: first the present call, with its microphone, camera and bill.
 */
export async function replaceFailedApp(error: unknown): Promise<void> {
  // The failed view goes, and its parts may fail once more with that.
  if (document.querySelector('.failed-app')) return
  const page = document.createElement('div')
  page.className = 'failed-app'
  page.role = 'alert'
  const words = document.createElement('p')
  words.textContent = '抱歉，出了点问题，请重新打开。'
  const button = document.createElement('button')
  button.textContent = '重新打开'
  // The main page opens: a mere reload would bring back the pages that have failed.
  button.onclick = () => location.replace('/')
  page.append(words, button)
  document.body.append(page)

  if (inCallProvider.state) words.append('\n通话已结束。')
  log.error('The whole view has failed', error)
  await moments.activitiesEnd.run()
  userScope.end()
}
