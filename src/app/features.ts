import * as account from '~/account/public'
import { addLoginWork } from '~/account/session/loginWork'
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

export function registerFeatures(): void {
  openFeatures.forEach(register)
  moments.loginComes.add(fetchForLogin)
  // Its code is fetched while the user waits for the SMS, or else with the login: the login page loads little code.
  addLoginWork('features', async () => {
    const [{ start }] = await Promise.all([import('./loginStarts'), registerMemberFeatures()])
    return start
  })
}
