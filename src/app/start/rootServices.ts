import { restoreLoginStateTask } from '~/account/session/loginState'
import { loadUntilEnd } from '~/account/session/loginWork'
import { endActivities, logoutLocally } from '~/account/session/logout'
import { guarded } from '~/core/guarded'
import { imStatus } from '~/core/imStatus'
import { KeyValueStore } from '~/core/KeyValueStore'
import { isLoggedInProvider, startupFinishedProvider, userTokenProvider } from '~/core/session'
import { appUpdateManager } from '~/net/services/AppUpdateManager'
import { platform } from '~/platform/current'
import { log } from '~/platform/log'

/** Shows the offer of an update in a dialog, one at a time: the service may repeat the offer. */
const showUpgradeDialogOnce = guarded(
  async () => {
    const load = () => import('./showUpgradeDialog')
    const { showUpgradeDialog } = await loadUntilEnd('update', load, new AbortController().signal)
    if (appUpdateManager.state) await showUpgradeDialog(appUpdateManager.state)
  },
  (error) => log.error('App 更新弹窗显示失败', error),
)

/** Starts the services that live as long as the app and follow the login state. */
export function startRootServices(): void {
  startupFinishedProvider.subscribe((isFinished) => {
    if (isFinished) void restoreLoginStateTask()
  })
  imStatus.subscribe((status) => {
    if (status === 'kickedOffline') void logoutLocally('您已在其它客户端登录，当前客户端已下线~')
  })
  KeyValueStore.onWrittenElsewhere('session_id', followLoginElsewhere)
  KeyValueStore.onWrittenElsewhere('teenager_pw', followLockElsewhere)
  appUpdateManager.subscribe((offer) => offer && showUpgradeDialogOnce())
}

/**
 * Follows a login or logout in another window of the browser, which has one stored login: this window goes on with that
 * user. A registration is left alone, since other windows don't know its session.
 */
function followLoginElsewhere(sessionId: unknown): void {
  const isRegistering = userTokenProvider.state !== null && !isLoggedInProvider.state
  if (!isRegistering && (sessionId ?? null) !== userTokenProvider.state) platform.restart()
}

/** Follows a change of the lock for children in another window: this window ends its work and starts anew. */
async function followLockElsewhere(): Promise<void> {
  await endActivities()
  platform.restart()
}
