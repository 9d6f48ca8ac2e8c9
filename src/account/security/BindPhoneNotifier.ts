import { Notifier } from '~/core/Notifier'
import { type Latest, latest, unawaited } from '~/core/signals'
import { TransportError } from '~/net/TransportError'
import { log } from '~/platform/log'
import { tellFailure } from '~/ui/feedback/errors'
import { showToast } from '~/ui/feedback/toast'
import { countDown } from '../login/countDown'
import { loginApi } from '../login/loginApi'
import { keepLoginNumber } from '../login/loginNumber'
import {
  digitsOnly,
  isValidPhoneNumber,
  isValidSmsCode,
  mobileDigits,
  RESEND_S,
  SMS_CODE_LENGTH,
  validatePhoneNumber,
} from '../login/phoneRules'
import { securityApi, UserSecurityInfo } from './securityApi'

interface BindPhoneState {
  /** Digits only, like `code`. */
  readonly phone: string
  readonly code: string
  /** Seconds until another code may be asked for. */
  readonly secondsLeft: number
  readonly hasSentCode: boolean
  readonly isSending: boolean
  readonly isSubmitting: boolean
}

export const canSend = ({ phone, secondsLeft, isSending }: BindPhoneState): boolean =>
  !isSending && secondsLeft === 0 && isValidPhoneNumber(phone)
export const canSubmit = ({ phone, code, isSubmitting }: BindPhoneState): boolean =>
  !isSubmitting && isValidPhoneNumber(phone) && isValidSmsCode(code)

/** Binds a phone number to the account, or changes the bound one. Lives as long as its page. */
export class BindPhoneNotifier extends Notifier<BindPhoneState> {
  readonly #countdowns: Latest

  constructor(
    private readonly isChangeMode: boolean,
    private readonly page: AbortSignal,
  ) {
    super({ phone: '', code: '', secondsLeft: 0, hasSentCode: false, isSending: false, isSubmitting: false })
    this.#countdowns = latest(page)
  }

  setPhone(text: string): void {
    this.patch({ phone: mobileDigits(text) })
  }

  setCode(text: string): void {
    this.patch({ code: digitsOnly(text).slice(0, SMS_CODE_LENGTH) })
  }

  async sendSmsCode(): Promise<void> {
    if (this.state.isSending || this.state.secondsLeft > 0 || !this.#isNumberGood()) return
    this.patch({ isSending: true })
    try {
      await loginApi.requestSmsCode({ mobile: this.state.phone }, { signal: this.page })
      if (this.page.aborted) return
      this.startCountdown()
      showToast('验证码已发送')
    } catch (error) {
      tellFailure(error, '发送失败: ', this.page)
    } finally {
      this.patch({ isSending: false })
    }
  }

  /** Binds the number. Gives whether it is bound; if not, the user has been told why. */
  async submitMobile(): Promise<boolean> {
    if (this.state.isSubmitting || !this.#isNumberGood()) return false
    const { phone: mobile, code } = this.state
    if (!isValidSmsCode(code)) {
      showToast('请输入4位验证码')
      return false
    }
    this.patch({ isSubmitting: true })
    try {
      const save = this.isChangeMode ? securityApi.requestChangeMobile : securityApi.requestBindMobile
      await save({ mobile, code })
    } catch (error) {
      // The answer may be lost though the number is bound. A second try would be refused: a number can be changed once.
      if (!(error instanceof TransportError && (await this.#isBound(mobile)))) {
        // Also to a user who has left the page by now: they take the number for bound.
        tellFailure(error)
        return false
      }
    } finally {
      this.patch({ isSubmitting: false })
    }
    // The old number would open a new account.
    unawaited(keepLoginNumber(mobile), (error) => log.error('保存手机号失败: ', error))
    if (!this.page.aborted) showToast(this.isChangeMode ? '换绑手机号成功!' : '手机绑定成功!')
    return true
  }

  /** Whether the account has this number. The service tells only its first and last digits, which are compared. */
  async #isBound(phone: string): Promise<boolean> {
    const { mobile } = await securityApi.getAccountSecurity().catch(() => UserSecurityInfo.missing)
    return mobile !== '' && mobile.slice(0, 3) === phone.slice(0, 3) && mobile.slice(-4) === phone.slice(-4)
  }

  startCountdown(): void {
    countDown(RESEND_S, this.#countdowns.next(), (secondsLeft) =>
      this.patch({ secondsLeft, hasSentCode: this.state.hasSentCode || secondsLeft === 0 }),
    )
  }

  #isNumberGood(): boolean {
    const wrong = validatePhoneNumber(this.state.phone)
    if (wrong) showToast(wrong === '手机号必须是11位' ? '请输入正确手机号' : wrong)
    return wrong === null
  }
}
