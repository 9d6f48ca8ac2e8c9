import type { LoginStarts } from '~/account/session/loginWork'
import { pages } from './pages'
import { registerMemberFeatures } from './registerFeature'

/**
 * Fetches what a login needs, in the order in which it is needed. After a failure no more is fetched: a browser may
 * remember it, and each further try could cost a page.
 */
export async function fetchForLogin(): Promise<void> {
  if (!(await pages.rootTab.code.load())) return
  const { fetchFirstAnimations, fetchFirstPictures } = await import('./tabs/fetchPagesAhead')
  fetchFirstPictures()
  await fetchLoginStarts()
  await fetchFirstAnimations()
}

/** Fetches what the features begin with a login. The login page itself loads little code. */
export async function fetchLoginStarts(): Promise<LoginStarts> {
  const [{ loginStarts }] = await Promise.all([import('./loginStarts'), registerMemberFeatures()])
  return loginStarts
}
