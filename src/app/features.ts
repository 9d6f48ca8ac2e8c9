import * as account from '~/account/public'
import { addLoginWork, type BeginLogin } from '~/account/session/loginWork'
import * as media from '~/media/public'
import * as pagesOfTheApp from './pages'
import { type Feature, register, registerMemberFeatures } from './registerFeature'
import * as actionsOfTheApp from './touchActions'

/** What everybody can open; the others are in `memberFeatures.ts`, so that the login page stays light. */
const openFeatures: readonly Feature[] = [account, media, pagesOfTheApp, actionsOfTheApp]

/**
 * What features do by themselves from a login to its end. Their code is fetched with the login, so that the
 * login page stays light.
 */
const loginWork: Readonly<Record<string, () => Promise<{ start: BeginLogin }>>> = {
  home: () => import('~/home/start'),
  // Messaging then tells at once who has rung in the meantime.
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
  for (const [name, load] of Object.entries(loginWork)) {
    addLoginWork(name, async () => {
      const [{ start }] = await Promise.all([load(), registerMemberFeatures()])
      return start
    })
  }
}
