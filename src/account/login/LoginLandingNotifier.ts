import { guarded } from '~/core/guarded'
import { Notifier } from '~/core/Notifier'
import { latest } from '~/core/signals'
import { withTimeout } from '~/core/withTimeout'
import { fetchAhead } from '~/navigation/pages'
import { isOhos } from '~/platform/current'
import { log } from '~/platform/log'
import { askedWeChat } from '../otherApps/askedWeChat'
import { LoginAgreement } from './LoginAgreement'

/** How long the page waits to hear of the phone's Huawei account; what comes later counts no more. */
const ACCOUNT_MS = 5000

interface LoginLandingState {
  /** False until it is known what to offer, so that no button turns into another one under the finger. */
  readonly isReady: boolean
  /** True while a login is under way: nothing else can be tapped then. */
  readonly busy: boolean
  /** The masked number of the phone's Huawei account; empty when there is none, and on other phones. */
  readonly huaweiPhone: string
  readonly prefersOthers: boolean
}

type Way = (attempt: AbortSignal, setBusy: (busy: boolean) => void) => Promise<void>

/** Whether the page offers the phone's Huawei account in place of the other ways to log in. */
export const offersHuawei = ({ huaweiPhone, prefersOthers }: LoginLandingState): boolean =>
  huaweiPhone !== '' && !prefersOthers

/** The ways to log in, shared by the landing pages of all editions. The code of each way is loaded at its first tap. */
export class LoginLandingNotifier extends Notifier<LoginLandingState> {
  readonly agreement: LoginAgreement
  readonly #attempts

  constructor(page: AbortSignal) {
    super({ isReady: !isOhos(), busy: false, huaweiPhone: '', prefersOthers: false })
    this.agreement = new LoginAgreement(page)
    this.#attempts = latest(page)
    const asked = askedWeChat.take()
    if (asked)
      void this.#run(async (...run) => (await import('./ways/logInByWeChat')).resumeWeChat(asked, ...run))
  }

  /** Asks the phone for the user's number in advance. */
  readonly prepare = guarded(
    async () => {
      if (isOhos()) {
        const ask = async (answer: (phone: string) => void) =>
          answer(await (await import('./ways/huaweiAccount')).fetchHuaweiAnonymousPhone())
        this.patch({ huaweiPhone: await withTimeout(ask, ACCOUNT_MS, ''), isReady: true })
      } else {
        const { oneClickLoginService } = await import('./oneClick/OneClickLoginService')
        await oneClickLoginService.prefetchNumber()
      }
    },
    (error) => log.error('登录页预取号失败: ', error),
  )

  logInByWeChat(): void {
    this.#start(async (attempt, setBusy) => {
      const { logInByWeChat } = await import('./ways/logInByWeChat')
      await logInByWeChat(attempt, setBusy)
    })
  }

  logInByPhone(): void {
    fetchAhead('/phone-login')
    this.#start(async (attempt) => {
      const { logInByPhone } = await import('./ways/logInByPhone')
      await logInByPhone(attempt)
    })
  }

  logInByHuawei(): void {
    const way = async (attempt: AbortSignal) => (await import('./ways/huaweiAccount')).logInByHuawei(attempt)
    this.#start(way, { huawei: true })
  }

  switchWays(): void {
    this.patch({ prefersOthers: !this.state.prefersOthers })
  }

  /** Starts a way to log in once the user has accepted the agreements. Ends the attempt before, if any. */
  #start(way: Way, options?: { huawei: boolean }): void {
    void this.agreement.require(async () => {
      if (this.state.busy) return
      this.patch({ busy: true })
      await this.#run(way)
    }, options)
  }

  async #run(way: Way): Promise<void> {
    const attempt = this.#attempts.next()
    const setBusy = (busy: boolean) => {
      if (!attempt.aborted) this.patch({ busy })
    }
    await guarded(way)(attempt, setBusy)
    setBusy(false)
  }
}
