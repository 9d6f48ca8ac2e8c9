import { KeyValueStore } from '~/core/KeyValueStore'
import { Notifier } from '~/core/Notifier'
import { isAbort, sleep } from '~/core/signals'
import { platform } from '~/platform/current'
import { log } from '~/platform/log'
import { errorToMessage } from '~/ui/feedback/errors'
import { showToast } from '~/ui/feedback/toast'
import { showClipboardPermissionNoticeOnce } from '~/ui/helpers/showClipboardPermissionNoticeOnce'
import { routeAfterLogin } from '../session/postLoginRoute'
import { logIn, loginWays } from './logIn'
import { loginApi } from './loginApi'
import {
  digitsOnly,
  mobileNumberPattern,
  smsCodePattern,
  validatePastedCode,
  validatePhoneNumber,
  validateSmsCode,
} from './phoneRules'

const LAST_NUMBER = 'phone_login_cache'
const RESEND_S = 60

interface PhoneLoginState {
  /** Digits only. */
  readonly phone: string
  readonly code: string
  readonly step: 'phone' | 'code'
  /** Seconds until another code may be asked for. */
  readonly countdown: number
  readonly loggingIn: boolean
}

/** Whether the main button of the step may be pressed. */
export const canGoOn = ({ phone, code, step, loggingIn }: PhoneLoginState): boolean =>
  !loggingIn && (step === 'phone' ? mobileNumberPattern.test(phone) : smsCodePattern.test(code))

/** Login by phone number and SMS code. Lives as long as its page. */
export class PhoneLoginNotifier extends Notifier<PhoneLoginState> {
  #timer: ReturnType<typeof setTimeout> | undefined

  constructor(private readonly page: AbortSignal) {
    const phone = elevenDigits(KeyValueStore.current.readString(LAST_NUMBER) ?? '')
    super({ phone, code: '', step: 'phone', countdown: 0, loggingIn: false })
    page.addEventListener('abort', () => clearTimeout(this.#timer), { once: true })
  }

  setPhone(text: string): void {
    this.patch({ phone: elevenDigits(text) })
  }

  setCode(text: string): void {
    this.patch({ code: digitsOnly(text).slice(0, 4) })
  }

  /** Goes back to the phone number; false when the user is there already. */
  backToPhone(): boolean {
    if (this.state.step === 'phone') return false
    this.patch({ step: 'phone', code: '' })
    this.#count(0)
    return true
  }

  /** Nothing keeps a second request from starting while one is under way. */
  async sendSmsCode(): Promise<void> {
    const { phone } = this.state
    const wrong = validatePhoneNumber(phone)
    if (wrong) return showToast(wrong)
    try {
      await KeyValueStore.current.write(LAST_NUMBER, phone)
      await loginApi.requestSmsCode({ mobile: phone }, { signal: this.page })
      this.page.throwIfAborted()
    } catch (error) {
      log.error('发送验证码失败: ', error)
      if (!this.page.aborted) showToast(`发送失败: ${errorToMessage(error)}`)
      return
    }
    // The code went to a number that the user has since changed.
    if (phone !== this.state.phone) return
    this.patch({ step: 'code', code: '' })
    this.#count(RESEND_S)
    showToast('验证码已发送')
  }

  async loginByPhone(): Promise<void> {
    const { phone, code, loggingIn } = this.state
    if (loggingIn) return
    const wrong = validatePhoneNumber(phone) ?? validateSmsCode(code)
    if (wrong) return showToast(wrong)
    this.patch({ loggingIn: true })
    void KeyValueStore.current
      .write(LAST_NUMBER, phone)
      .catch((error) => log.error('保存手机号失败: ', error))
    const loggedIn = await logIn(loginWays.mobile, { mobile: phone, code }, this.page)
    if (!loggedIn) return this.patch({ loggingIn: false })
    // The guard may have opened the main page by now, and closed this one.
    showToast('登录成功！', 1000)
    try {
      await sleep(500, this.page)
      routeAfterLogin()
    } catch (error) {
      if (!isAbort(error)) throw error
    }
  }

  async pasteSmsCodeFromClipboard(): Promise<void> {
    if (!(await showClipboardPermissionNoticeOnce(this.page))) return
    const text = (await platform.clipboard.read()).trim()
    if (this.page.aborted) return
    const wrong = validatePastedCode(text)
    if (wrong) showToast(wrong)
    else this.patch({ code: text })
  }

  #count(countdown: number): void {
    clearTimeout(this.#timer)
    this.patch({ countdown })
    if (countdown > 0) this.#timer = setTimeout(() => this.#count(countdown - 1), 1000)
  }
}

const elevenDigits = (text: string) => digitsOnly(text).slice(0, 11)
