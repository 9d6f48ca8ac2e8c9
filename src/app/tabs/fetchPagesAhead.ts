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
/** By then the first page is complete, and most phones are idle. */
const OTHERS_MS = 5000

/** Pages that are a tap away, and the one that a logout leads to: their code would be waited for most often. */
const oftenOpened = [profilePages.personalHome, chatPages.chat, accountPages.login]

/** The browser forgets pictures that nobody holds. */
const pictures = new Map<string, HTMLImageElement>()

/**
 * Fetches the code of all pages, one after the other while nothing else is going on: each then opens at once the
 * first time too, also where the line has gone meanwhile. Users who save data fetch only what they open most.
 */
export function fetchPagesAhead(): () => void {
  let isWanted = true
  const fetchAll = async (pages: readonly { readonly code: Code<unknown> }[]) => {
    for (const { code } of pages) {
      await idle()
      // A browser may keep a failure: without a line each further try could cost a page.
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

/** Not every browser tells when it is idle. */
const idle = () =>
  new Promise<unknown>((resolve) =>
    'requestIdleCallback' in window ? requestIdleCallback(resolve) : setTimeout(resolve, 100),
  )
