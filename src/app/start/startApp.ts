import { teenagerModeState } from '~/core/appState'
import { readStoredSessionId } from '~/core/KeyValueStore'
import { resumable } from '~/core/resumable'
import { postCaughtException } from '~/core/sdk/crashReport'
import { isLoggedInProvider } from '~/core/session'
import { shell } from '~/core/shell'
import { startNavigation } from '~/navigation/navigation'
import { serviceHub } from '~/net/ServiceHub'
import { isRequestFailure } from '~/net/toldFailures'
import { isOhos, platform } from '~/platform/current'
import { log } from '~/platform/log'
import { watchLostCode } from '~/ui/dialogs/watchLostCode'
import { showToast } from '~/ui/feedback/toast'
import { applyTheme } from '~/ui/theme'
import { registerFeatures } from '../features'
import { pages } from '../pages'
import { registerMemberFeatures } from '../registerFeature'
import { connectShellToViews } from './connectShellToViews'
import { openStore } from './openStore'
import { startRootServices } from './rootServices'

/**
 * Prepares everything that the pages after the first one need. Nothing here may send anything that tells about the
 * device. Runs once; after a failure the next call goes on from the step that failed.
 */
export const startApp = resumable([
  () => {
    log(`当前运行环境: ${import.meta.env.MODE}`)
    connectShellToViews()
    watchLostCode()
    // Of what nobody has caught, nobody has told the user.
    window.addEventListener('unhandledrejection', ({ reason }) => {
      if (isRequestFailure(reason)) shell.actionFailed(reason)
    })
    if (isOhos()) return
    window.addEventListener('error', ({ error, message }) => postCaughtException(error ?? message))
    window.addEventListener('unhandledrejection', ({ reason }) => postCaughtException(reason))
  },
  openStore,
  () => {
    if (readStoredSessionId()) void pages.rootTab.code.load()
  },
  () => serviceHub.ensureInitPhase1(),
  () => {
    // The network has been set up by now, and with it the edition that somebody tries in place of the build's.
    applyTheme()
    registerFeatures()
    startRootServices()
    warnOfLostLogin()
    // Only writing the login may show that the disk is full.
    isLoggedInProvider.subscribe((isLoggedIn) => isLoggedIn && warnOfLostLogin())
  },
  // The pages from before a reload may belong to these features, and so does the page of a locked app. Without a
  // network the main page's own load tries again.
  () => {
    const isNeeded = readStoredSessionId() || teenagerModeState().state.enabled
    return isNeeded && registerMemberFeatures().catch(() => {})
  },
  startNavigation,
])

let warned = false
function warnOfLostLogin(): void {
  if (warned || platform.boxes.durable) return
  warned = true
  showToast('当前浏览器无法保存登录状态，关闭后需要重新登录', 4000)
}
