import * as account from '~/account/public'
import { addLoginWork, type BeginLogin } from '~/account/session/loginWork'
import * as ai from '~/ai/public'
import * as call from '~/call/public'
import * as chat from '~/chat/public'
import * as feed from '~/feed/public'
import * as home from '~/home/public'
import * as im from '~/im/public'
import * as media from '~/media/public'
import { addPages, type PageSpec } from '~/navigation/pages'
import { addTouchActions, type TouchEffects } from '~/navigation/touchActions'
import * as profile from '~/profile/public'
import * as settings from '~/settings/public'
import * as social from '~/social/public'
import * as wallet from '~/wallet/public'
import * as pagesOfTheApp from './pages'
import * as actionsOfTheApp from './touchActions'

interface Feature {
  readonly pages?: Readonly<Record<string, PageSpec>>
  /** What the service's buttons and banners can start. */
  readonly touchActions?: TouchEffects
}

/** All features of the app: what others and the service can open in each. */
const features: readonly Feature[] = [
  ...[account, media, im, wallet, social, call, home, feed, chat, ai, profile, settings],
  ...[pagesOfTheApp, actionsOfTheApp],
]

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
}

export function registerFeatures(): void {
  for (const { pages = {}, touchActions = {} } of features) {
    addPages(pages)
    addTouchActions(touchActions)
  }
  for (const [name, load] of Object.entries(loginWork)) addLoginWork(name, async () => (await load()).start)
}
