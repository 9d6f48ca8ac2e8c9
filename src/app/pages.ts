import { parseDecimal } from '~/core/json'
import { page } from '~/navigation/pages'
import { registerMemberFeatures } from './registerFeature'

/** Loads the tab bar and the first tab's page side by side. */
async function loadMainPage() {
  const [shell, { mainTabs }] = await Promise.all([
    import('./tabs/MainTabShell'),
    import('./tabs/mainTabs'),
    registerMemberFeatures(),
  ])
  const tabs = mainTabs()
  // A link may lead to another tab, whose page is fetched while the bar is drawn.
  const wanted = new URLSearchParams(location.search).get('tabKey')
  void tabs.find(({ key }) => key === wanted)?.code.load()
  await tabs[0]?.code.load()
  return shell
}

/** The pages that belong to no feature. */
export const pages = {
  // Every run begins on this page. Nothing has to be fetched for it: the root view draws what is seen until then.
  welcome: page('/welcome', { load: async () => ({ default: () => null }) }),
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
