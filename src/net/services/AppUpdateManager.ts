import { guarded } from '~/core/guarded'
import { log } from '~/platform/log'
import type { CheckVersionResult } from './CheckVersionResult'

/** An update that the user has to decide on. */
export interface AppUpdateOffer {
  readonly result: CheckVersionResult
  readonly isForce: boolean
}

/** Decides whether an announced package is worth a dialog, and lets only one dialog be open. */
export class AppUpdateManager {
  #show: (offer: AppUpdateOffer) => unknown = () => {}

  /** The app shows the offer here; the promise ends when the dialog has closed. */
  onOffer(show: (offer: AppUpdateOffer) => Promise<unknown>): void {
    this.#show = guarded(show, (error) => log.error('App 更新弹窗显示失败', error))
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
    this.#show({ result, isForce: type === 'Force' })
  }
}

export const appUpdateManager = new AppUpdateManager()
