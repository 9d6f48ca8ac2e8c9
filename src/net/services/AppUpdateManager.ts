import { Notifier } from '~/core/Notifier'
import { log } from '~/platform/log'
import type { CheckVersionResult } from './CheckVersionResult'

/** An update of the app about which the user has to decide. */
export interface AppUpdateOffer {
  readonly result: CheckVersionResult
  readonly isForce: boolean
}

/** Decides whether the user hears of a newer version. The state is the last offer, which the app shows in a dialog. */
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
