import { Notifier } from '~/core/Notifier'
import { log } from '~/platform/log'
import type { CheckVersionResult } from './CheckVersionResult'

/** An update that the user has to decide on. */
export interface AppUpdateOffer {
  readonly result: CheckVersionResult
  readonly isForce: boolean
}

/** Decides whether an announced package is worth a dialog. Holds the last offer; the app shows it. */
export class AppUpdateManager extends Notifier<AppUpdateOffer | null> {
  constructor() {
    super(null)
  }

  checkAppUpdate(result: CheckVersionResult | null): void {
    if (!result) return
    const type = result.updateType.trim()
    if (type === '' || type === 'None') {
      log(`无需 App 更新: updateType=${type}`)
      return
    }
    if (type !== 'Force' && type !== 'Recommend') {
      log(`未知 App 更新类型: ${type}`)
      return
    }
    this.publish({ result, isForce: type === 'Force' })
  }
}

export const appUpdateManager = new AppUpdateManager()
