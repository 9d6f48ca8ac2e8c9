import * as account from '~/account/public'
import { setLoginStarts } from '~/account/session/loginWork'
import { moments } from '~/core/moments'
import * as media from '~/media/public'
import { fetchForLogin, fetchLoginStarts } from './fetchForLogin'
import * as pagesOfTheApp from './pages'
import { type Feature, register } from './registerFeature'
import * as actionsOfTheApp from './touchActions'

/**
 * The features that everybody can open. The others are in `memberFeatures.ts`, so that the login page loads little
 * code.
 */
const openFeatures: readonly Feature[] = [account, media, pagesOfTheApp, actionsOfTheApp]

export function registerFeatures(): void {
  openFeatures.forEach(register)
  setLoginStarts(fetchLoginStarts)
  moments.loginComes.add(fetchForLogin)
}
