import { pages as accountPages } from '~/account/public'
import { pages as chatPages } from '~/chat/public'
import type { Code } from '~/core/Code'
import { allPages } from '~/navigation/pages'
import { pages as profilePages } from '~/profile/public'
import { NO_NETWORK_PICTURE } from '~/ui/feedback/StatusView'
import { assetUrl } from '~/ui/pictures/Asset'
import { mainTabs } from './mainTabs'
import { picturesAhead } from './picturesAhead'

const BEGIN_MS = 1500
/** The time after which the first page is complete, and most phones are idle. */
const OTHERS_MS = 5000

/** The pages that are opened most often, and the login, to which a logout leads. */
const oftenOpened = [profilePages.personalHome, chatPages.chat, accountPages.login]

/** The pictures that were loaded ahead; a browser forgets pictures that are not in use. */
const pictures = new Map<string, HTMLImageElement>()

/**
 * Fetches the code of all pages, one after the other while nothing else is going on. Each page then opens at once, even
 * when the network has gone meanwhile. For users who save data only the most used pages are fetched.
 */
export function fetchPagesAhead(): () => void {
  let isWanted = true
  const fetchAll = async (pages: readonly { readonly code: Code<unknown> }[]) => {
    for (const { code } of pages) {
      await idle()
      // After a failure no more pages are fetched: a browser may remember it, and each further try could cost a page.
      if (!isWanted || !(await code.load())) return
    }
  }
  const begin = () => {
    for (const name of [NO_NETWORK_PICTURE, ...picturesAhead()]) {
      if (!pictures.has(name)) pictures.set(name, Object.assign(new Image(), { src: assetUrl(name) }))
    }
    void fetchAll([...mainTabs(), ...oftenOpened])
  }
  const timers = [setTimeout(begin, BEGIN_MS)]
  if (!savesData()) timers.push(setTimeout(() => fetchAll(allPages()), OTHERS_MS))
  return () => {
    isWanted = false
    timers.forEach(clearTimeout)
  }
}

const savesData = () =>
  'connection' in navigator && (navigator.connection as { saveData?: boolean }).saveData === true

/** Resolves when the browser is idle, or after a while in browsers that don't tell. */
const idle = () =>
  new Promise<unknown>((resolve) =>
    'requestIdleCallback' in window ? requestIdleCallback(resolve) : setTimeout(resolve, 100),
  )
