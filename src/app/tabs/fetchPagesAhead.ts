import { pages as accountPages } from '~/account/public'
import { pages as chatPages } from '~/chat/public'
import { painted } from '~/core/afterPaint'
import { currentEdition } from '~/core/editions'
import { sleep, unawaited } from '~/core/signals'
import { cardLook } from '~/home/cards/cardLook'
import { anyHomeList } from '~/home/lists/homeLists'
import { allPages } from '~/navigation/pages'
import { log } from '~/platform/log'
import { pages as profilePages } from '~/profile/public'
import { NO_NETWORK_PICTURE } from '~/ui/feedback/StatusView'
import { loadFile, loadPlayer } from '~/ui/motion/LottieView'
import { assetUrl } from '~/ui/pictures/Asset'
import { mainTabs } from './mainTabs'
import { inHomeHeader, picturesAhead } from './picturesAhead'

/** The longest wait for the first people: their list may fail, or another tab be open. */
const PATIENCE_MS = 10_000

/** The pages that are opened most often, and the login, to which a logout leads. */
const oftenOpened = [profilePages.personalHome, chatPages.chat, accountPages.login]

/** The pictures that were loaded ahead; a browser forgets pictures that are not in use. */
const pictures = new Map<string, HTMLImageElement>()

function fetchPictures(names: readonly string[]): void {
  for (const name of names) {
    if (!pictures.has(name)) pictures.set(name, Object.assign(new Image(), { src: assetUrl(name) }))
  }
}

/** Fetches the pictures with which the main page begins. */
export function fetchFirstPictures(): void {
  const { vip, realPerson } = cardLook()
  const tabs = mainTabs().map(({ icon }) => icon)
  fetchPictures([
    ...tabs,
    currentEdition().brand.assets.pageTop,
    ...inHomeHeader(),
    vip.name,
    realPerson.name,
  ])
}

/** Fetches the animations with which the main page begins. */
export async function fetchFirstAnimations(): Promise<void> {
  const { greet, chatMale, chatFemale } = cardLook()
  const files = [...mainTabs(), greet, chatMale, chatFemale].map(({ animation }) => loadFile(animation))
  await Promise.allSettled([loadPlayer(), ...files])
}

/**
 * Fetches the code of all pages, one after the other while nothing else is going on. Each page then opens at once, even
 * when the network has gone meanwhile. For users who save data only the most used pages are fetched. The first people
 * and their pictures come before all that: on a slow line they would have to share it.
 */
export function fetchPagesAhead(): () => void {
  const owner = new AbortController()
  const { signal } = owner
  const fetchAll = async () => {
    await Promise.race([firstPeople(), sleep(PATIENCE_MS, signal)])
    fetchPictures([NO_NETWORK_PICTURE, ...picturesAhead()])
    for (const { code } of [...mainTabs(), ...oftenOpened, ...(savesData() ? [] : allPages())]) {
      await idle()
      // After a failure no more pages are fetched: a browser may remember it, and each further try could cost a page.
      if (signal.aborted || !(await code.load())) return
    }
  }
  unawaited(fetchAll(), (error) => log.error('Pages could not be fetched ahead', error))
  return () => owner.abort()
}

/** Resolves when people whom the service has just named stand on the page with their pictures. */
async function firstPeople(): Promise<void> {
  await anyHomeList(({ action, isBusy, failed }) => action !== null && !isBusy && !failed)
  await painted()
  await Promise.allSettled([...document.images].filter(isInSight).map((picture) => picture.decode()))
}

function isInSight(picture: Element): boolean {
  const { top, bottom } = picture.getBoundingClientRect()
  return top < innerHeight && bottom > 0
}

const savesData = () =>
  'connection' in navigator && (navigator.connection as { saveData?: boolean }).saveData === true

/** Resolves when the browser is idle, or after a while in browsers that don't tell. */
const idle = () =>
  new Promise<unknown>((resolve) =>
    'requestIdleCallback' in window ? requestIdleCallback(resolve) : setTimeout(resolve, 100),
  )
