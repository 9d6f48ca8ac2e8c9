import { fetchLoginWork } from '~/account/session/loginWork'
import { pages } from './pages'

/**
 * Fetches what a login needs, in the order in which it is needed. After a failure no more is fetched: a browser may
 * remember it, and each further try could cost a page.
 */
export async function fetchForLogin(): Promise<void> {
  if (!(await pages.rootTab.code.load())) return
  const { fetchFirstAnimations, fetchFirstPictures } = await import('./tabs/fetchPagesAhead')
  fetchFirstPictures()
  await fetchLoginWork()
  await fetchFirstAnimations()
}
