import { parseDecimal } from '~/core/json'
import { page } from '~/navigation/pages'
import WelcomeRoute from './start/WelcomeRoute'

/** The tab bar together with the first tab's page, all fetched side by side. */
async function loadMainPage() {
  void import('~/home/page/HomePage').catch(() => {})
  const [shell, { mainTabs }] = await Promise.all([import('./tabs/MainTabShell'), import('./tabs/mainTabs')])
  await mainTabs()[0]?.code.load()
  return shell
}

/** The pages that belong to no feature. */
export const pages = {
  // Every run begins here: a piece of its own would only come later.
  welcome: page('/welcome', { load: async () => ({ default: WelcomeRoute }) }),
  rootTab: page('/', {
    load: loadMainPage,
    read: ({ query }) => ({
      tabKey: query('tabKey')?.trim() || null,
      tab: parseDecimal(query('tab') ?? ''),
    }),
  }),
  featureUnavailable: page('/feature-unavailable', {
    load: () => import('~/navigation/FeatureUnavailablePage'),
    read: ({ query }) => ({ feature: query('feature')?.trim() || '功能不可用' }),
  }),
  devTest: page('/dev-test', { load: () => import('./dev/DeveloperMenu') }),
}
