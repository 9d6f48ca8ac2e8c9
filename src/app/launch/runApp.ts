import { versionOnServer } from '~/core/versionOnServer'
import { log } from '~/platform/log'
import { tellAtStart } from './tellAtStart'

const SHORTEST_PAUSE_MS = 1000
const LONGEST_PAUSE_MS = 10_000

/** Fetches the app's code and runs it. Files that are lost on the way are asked for until they come. */
export async function runApp(address: string): Promise<void> {
  const [navigation] = performance.getEntriesByType('navigation') as PerformanceNavigationTiming[]
  // A page that was just reloaded is not reloaded again: if its code failed although the server answers, this would
  // never end.
  let mayReload = navigation?.type !== 'reload'
  let takeAway: (() => void) | null = null
  for (let pause = SHORTEST_PAUSE_MS; ; pause = Math.min(2 * pause, LONGEST_PAUSE_MS)) {
    try {
      await Promise.all([import(/* @vite-ignore */ address), fetchLostStyles()])
      takeAway?.()
      return
    } catch (error) {
      log.error('The app has not started', error)
    }
    if (pause > SHORTEST_PAUSE_MS) {
      takeAway ??= tellAtStart('加载失败，请检查网络', '重试', () => location.reload())
      // Some browsers remember that a file has failed until the page is loaded anew.
      const isAnswering = (await versionOnServer()) !== null
      if (isAnswering && mayReload) return location.reload()
      mayReload ||= !isAnswering
    }
    await pauseOrNetwork(pause)
  }
}

async function fetchLostStyles(): Promise<void> {
  for (const link of document.querySelectorAll<HTMLLinkElement>('link[rel="stylesheet"]:not([disabled])')) {
    if (hasRules(link)) continue
    const again = link.cloneNode() as HTMLLinkElement
    await new Promise((loaded, failed) => {
      again.onload = loaded
      again.onerror = failed
      link.replaceWith(again)
    })
  }
}

/** Whether a style sheet has come; that of a lost file is missing, or doesn't show its rules. */
function hasRules({ sheet }: HTMLLinkElement): boolean {
  try {
    return Boolean(sheet?.cssRules.length)
  } catch {
    return false
  }
}

const pauseOrNetwork = (ms: number) =>
  new Promise<unknown>((done) => {
    setTimeout(done, ms)
    addEventListener('online', done, { once: true })
  })
