import { guarded } from '~/core/guarded'
import { Notifier } from '~/core/Notifier'
import { latest } from '~/core/signals'
import { fetchAhead } from '~/navigation/pages'
import { isOhos } from '~/platform/current'
import { log } from '~/platform/log'
import { LoginAgreement } from './LoginAgreement'

interface LoginLandingState {
  /** A login is under way: nothing else can be tapped. */
  readonly busy: boolean
  /** The masked number of the phone's own account, on HarmonyOS; empty when it has none. */
  readonly huaweiPhone: string
  readonly prefersOthers: boolean
}

/** Whether the phone's own account is offered, in place of the other ways. */
export const offersHuawei = ({ huaweiPhone, prefersOthers }: LoginLandingState): boolean =>
  huaweiPhone !== '' && !prefersOthers

/** The ways to log in, as every edition's landing page offers them. The code of each comes with its first tap. */
export class LoginLandingNotifier extends Notifier<LoginLandingState> {
  readonly agreement: LoginAgreement
  readonly #attempts

  constructor(page: AbortSignal) {
    super({ busy: false, huaweiPhone: '', prefersOthers: false })
    this.agreement = new LoginAgreement(page)
    this.#attempts = latest(page)
  }

  /** Finds out what the phone knows of the user's number, while the page is already shown. */
  readonly prepare = guarded(
    async () => {
      if (isOhos()) {
        const { fetchHuaweiAnonymousPhone } = await import('./ways/huaweiAccount')
        this.patch({ huaweiPhone: await fetchHuaweiAnonymousPhone() })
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

  /** Once the user has agreed. A new attempt ends the one before, which may still wait for another app's answer. */
  #start(
    way: (attempt: AbortSignal, setBusy: (busy: boolean) => void) => Promise<void>,
    options?: { huawei: boolean },
  ): void {
    void this.agreement.require(async () => {
      if (this.state.busy) return
      const attempt = this.#attempts.next()
      const setBusy = (busy: boolean) => {
        if (!attempt.aborted) this.patch({ busy })
      }
      setBusy(true)
      await guarded(way)(attempt, setBusy)
      setBusy(false)
    }, options)
  }
}
