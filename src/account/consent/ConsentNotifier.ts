import { KeyValueStore } from '~/core/KeyValueStore'
import { Notifier } from '~/core/Notifier'
import { sleep } from '~/core/signals'
import { log } from '~/platform/log'
import { reportEvent } from '../reportEvent'

const REPORT_MS = 2000

interface ConsentState {
  readonly running: 'agreeing' | 'refusing' | null
  /** Why the app could not start after the consent, in words for the user; null without a failure. */
  readonly errorText: string | null
}

/** Handles the user's answer to the privacy notice. `start` runs the rest of the app's start; false if it failed. */
export class ConsentNotifier extends Notifier<ConsentState> {
  constructor(
    private readonly start: () => Promise<boolean>,
    private readonly close: (agreed: boolean) => void,
  ) {
    super({ running: null, errorText: null })
  }

  async agree(): Promise<void> {
    if (this.state.running) return
    this.publish({ running: 'agreeing', errorText: null })
    let errorText = '初始化未完成，请重试'
    try {
      const finished = await this.start()
      void reportEvent('PrivacyProcotol', '1')
      if (finished) return this.close(true)
    } catch (error) {
      log.error('同意后的初始化失败', error)
      errorText = '初始化失败，请重试'
    }
    this.publish({ running: null, errorText })
  }

  /** Deletes a consent that an earlier attempt may have stored, reports the refusal and closes the dialog. */
  async refuse(): Promise<void> {
    if (this.state.running) return
    this.publish({ running: 'refusing', errorText: null })
    await KeyValueStore.current
      .remove('has_agreed_privacy')
      .catch((error) => log.error('撤回同意失败', error))
    // A user who wants to leave does not wait for a slow network.
    await Promise.race([reportEvent('PrivacyProcotol', '0'), sleep(REPORT_MS)])
    this.close(false)
  }
}
