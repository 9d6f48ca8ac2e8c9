import { log } from '~/platform/log'
import type { CheckVersionResult } from './CheckVersionResult'

/** An update that the user has to decide on. */
export interface AppUpdateOffer {
  readonly result: CheckVersionResult
  readonly isForce: boolean
}

/** Decides whether an announced package is worth a dialog, and lets only one dialog be open. */
export class AppUpdateManager {
  #dialogPending = false
  #show: ((offer: AppUpdateOffer) => Promise<unknown>) | null = null

  /** The app shows the offer here; the promise ends when the dialog has closed. */
  onOffer(show: (offer: AppUpdateOffer) => Promise<unknown>): void {
    this.#show = show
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
    if (this.#dialogPending || !this.#show) return
    this.#dialogPending = true
    this.#show({ result, isForce: type === 'Force' })
      .catch((error) => log.error('App 更新弹窗显示失败', error))
      .finally(() => {
        this.#dialogPending = false
      })
  }
}

export const appUpdateManager = new AppUpdateManager()
