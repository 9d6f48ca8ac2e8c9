import * as account from '~/account/public'
import { addLoginWork, type BeginLogin } from '~/account/session/loginWork'
import * as media from '~/media/public'
import { addPages, type PageSpec } from '~/navigation/pages'
import { addTouchActions, type TouchEffects } from '~/navigation/touchActions'
import * as pagesOfTheApp from './pages'
import * as actionsOfTheApp from './touchActions'

export interface Feature {
  readonly pages?: Readonly<Record<string, PageSpec>>
  /** What the service's buttons and banners can start. */
  readonly touchActions?: TouchEffects
}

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

let registering: Promise<void> | null = null

/** Whoever is logged in gets the other features. A failed fetch is tried again by the next call. */
export function registerMemberFeatures(): Promise<void> {
  registering ??= import('./memberFeatures').then(
    ({ memberFeatures }) => memberFeatures.forEach(register),
    (error) => {
      registering = null
      throw error
    },
  )
  return registering
}

function register({ pages = {}, touchActions = {} }: Feature): void {
  addPages(pages)
  addTouchActions(touchActions)
}
