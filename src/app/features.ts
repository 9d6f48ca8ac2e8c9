import * as account from '~/account/public'
import { addLoginWork, type BeginLogin } from '~/account/session/loginWork'
import { moments } from '~/core/moments'
import * as media from '~/media/public'
import { fetchForLogin } from './fetchForLogin'
import * as pagesOfTheApp from './pages'
import { type Feature, register, registerMemberFeatures } from './registerFeature'
import * as actionsOfTheApp from './touchActions'

/**
 * The features that everybody can open. The others are in `memberFeatures.ts`, so that the login page loads little
 * code.
 */
const openFeatures: readonly Feature[] = [account, media, pagesOfTheApp, actionsOfTheApp]

/**
 * The work of the features from a login to its end. Its code is fetched while the user waits for the SMS, or else with
 * the login, so that the login page loads little code.
 */
const loginWork: Readonly<Record<string, () => Promise<{ start: BeginLogin }>>> = {
  home: () => import('~/home/start'),
  // Calls come before messaging, which at once tells who has called in the meantime.
  calls: () => import('~/call/start'),
  messaging: () => import('~/im/start'),
  service: () => import('./start/reportOnline'),
  stories: () => import('~/media/story/start'),
  invitations: () => import('~/media/share/start'),
  'push routes': () => import('~/navigation/pushRoutes'),
  wallet: () => import('~/wallet/start'),
  gifts: () => import('~/gift/start'),
  posts: () => import('~/feed/start'),
}

export function registerFeatures(): void {
  openFeatures.forEach(register)
  moments.loginComes.add(fetchForLogin)
  for (const [name, load] of Object.entries(loginWork)) {
    addLoginWork(name, async () => {
      const [{ start }] = await Promise.all([load(), registerMemberFeatures()])
      return start
    })
  }
}
