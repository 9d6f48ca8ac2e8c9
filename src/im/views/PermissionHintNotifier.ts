import { turnOnOutside } from '~/core/alertSwitches'
import { Notifier } from '~/core/Notifier'
import { type Latest, latest, sleep } from '~/core/signals'
import { platform } from '~/platform/current'
import { log } from '~/platform/log'
import { isAllowed } from '~/platform/Platform'
import { openAppSettings } from '~/ui/permissions/openAppSettings'
import { requestNotificationPermission } from '~/ui/permissions/requestNotificationPermission'

/** The permission that is missing for messages to reach the user outside the app. */
export type PermissionHintKind = 'floatWindow' | 'notification'

/** The time that the system needs until it tells what the user has just changed. */
const SETTLE_MS = 500

async function checkPermissionHintKind(): Promise<PermissionHintKind | null> {
  if (!isAllowed(await platform.permissions.status('overlay'))) return 'floatWindow'
  if (platform.canNotify && !isAllowed(await platform.permissions.status('notification')))
    return 'notification'
  return null
}

/**
 * The hint above the conversations that a permission is missing. Once the user has closed it, it stays away for the
 * life of the list.
 */
export class PermissionHintNotifier extends Notifier<PermissionHintKind | null> {
  readonly #checks: Latest
  #dismissed = false

  constructor(private readonly signal: AbortSignal) {
    super(null)
    this.#checks = latest(signal)
  }

  /** Checks the permissions again. When several checks run, only the newest shows its result. */
  async refresh({ delay = false } = {}): Promise<void> {
    if (this.#dismissed || this.signal.aborted) return
    const check = this.#checks.next()
    try {
      if (delay) await sleep(SETTLE_MS, check)
      const kind = await checkPermissionHintKind()
      if (!check.aborted && kind !== this.state) this.publish(kind)
    } catch (error) {
      if (!check.aborted) log.error('The permissions cannot be read', error)
    }
  }

  dismiss(): void {
    this.#dismissed = true
    this.#checks.abort()
    this.publish(null)
  }

  /**
   * Shows the system's question for the permission, or its settings where there is no question. Turns the app's own
   * switch on too, without which no message would be told of outside the app.
   */
  async open(): Promise<void> {
    const kind = this.state
    if (!kind) return
    try {
      if (kind === 'floatWindow') await platform.permissions.request('overlay')
      else if (!(await requestNotificationPermission())) await openAppSettings()
      await turnOnOutside({ anew: true })
    } catch (error) {
      log.error('The permission cannot be asked for', error)
    }
    await this.refresh({ delay: true })
  }
}
