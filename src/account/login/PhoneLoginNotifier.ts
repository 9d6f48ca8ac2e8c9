import { isJsonMap, parseInt } from '~/core/json'
import { KeyValueStore } from '~/core/KeyValueStore'
import { Notifier } from '~/core/Notifier'
import { type Latest, latest, sleep, unawaited } from '~/core/signals'
import { platform } from '~/platform/current'
import { log } from '~/platform/log'
import { tellFailure } from '~/ui/feedback/errors'
import { showToast } from '~/ui/feedback/toast'
import { showClipboardPermissionNoticeOnce } from '~/ui/helpers/showClipboardPermissionNoticeOnce'
import { countDown } from './countDown'
import { type LoginEnd, logIn, loginWays } from './logIn'
import { loginApi } from './loginApi'
import { keepLoginNumber, readLoginNumber } from './loginNumber'
import {
  isValidPhoneNumber,
  isValidSmsCode,
  mobileDigits,
  RESEND_S,
  validatePastedCode,
  validatePhoneNumber,
  validateSmsCode,
} from './phoneRules'
import { welcomeUser } from './welcomeUser'

/** The key under which the store keeps the number that the last code was sent to, and when. */
const SENT_CODE = 'sms_code_sent'
const CODE_VALID_S = 300
const REFUSAL_READ_MS = 2000

interface PhoneLoginState {
  /** Digits only. */
  readonly phone: string
  readonly code: string
  /** The last code that the service has refused. */
  readonly refused: string
  readonly step: 'phone' | 'code'
  /** Seconds until another code may be asked for. */
  readonly countdown: number
  readonly sending: boolean
  readonly loggingIn: boolean
}

/** Whether the main button of the step may be pressed. */
export const canGoOn = (state: PhoneLoginState): boolean =>
  !isBusy(state) && (state.step === 'phone' ? isValidPhoneNumber(state.phone) : isValidSmsCode(state.code))

/** Whether the request of the step's main button is still under way. */
export const isBusy = ({ step, sending, loggingIn }: PhoneLoginState): boolean =>
  step === 'phone' ? sending : loggingIn

/** Login by phone number and SMS code. Lives as long as its page. */
export class PhoneLoginNotifier extends Notifier<PhoneLoginState> {
  readonly #countdowns: Latest

  constructor(private readonly page: AbortSignal) {
    const phone = readLoginNumber()
    super({ phone, code: '', refused: '', step: 'phone', countdown: 0, sending: false, loggingIn: false })
    this.#countdowns = latest(page)
  }

  /** Goes on with a code that was sent before the app was ended: many phones end it while the user reads the SMS. */
  resume(): void {
    const sent = KeyValueStore.current.read(SENT_CODE)
    if (!isJsonMap(sent) || sent.phone !== this.state.phone) return
    const age = Math.floor((Date.now() - parseInt(sent.at)) / 1000)
    if (age < 0 || age >= CODE_VALID_S) return
    this.patch({ step: 'code' })
    this.#count(RESEND_S - age)
  }

  /** Changes the number. A code sent to the old number is forgotten, and a new code may be asked for at once. */
  setPhone(text: string): void {
    const phone = mobileDigits(text)
    if (phone !== this.state.phone) this.backToPhone()
    this.patch({ phone })
  }

  setCode(code: string): void {
    this.patch({ code })
  }

  /** Goes back to the phone number; false when the user is there already. */
  backToPhone(): boolean {
    if (this.state.step === 'phone') return false
    this.patch({ step: 'phone', code: '' })
    this.#count(0)
    forgetSentCode()
    return true
  }

  /** Asks for an SMS code, one at a time: a second code would make the first one worthless. */
  async sendSmsCode(): Promise<void> {
    const { phone, sending } = this.state
    if (sending) return
    const wrong = validatePhoneNumber(phone)
    if (wrong) return showToast(wrong)
    this.patch({ sending: true })
    try {
      await keepLoginNumber(phone)
      await loginApi.requestSmsCode({ mobile: phone }, { signal: this.page })
      this.page.throwIfAborted()
    } catch (error) {
      log.error('发送验证码失败: ', error)
      tellFailure(error, '发送失败: ', this.page)
      return
    } finally {
      this.patch({ sending: false })
    }
    // The code went to a number that the user has since changed.
    if (phone !== this.state.phone) return
    this.patch({ step: 'code', code: '' })
    this.#count(RESEND_S)
    unawaited(KeyValueStore.current.write(SENT_CODE, { phone, at: Date.now() }), notStored)
    showToast('验证码已发送')
  }

  /** Logs in with the code. Resolves with how the login has ended; null when the service wasn't asked. */
  async loginByPhone(): Promise<LoginEnd | null> {
    const { phone, code, loggingIn } = this.state
    if (loggingIn) return null
    const wrong = validatePhoneNumber(phone) ?? validateSmsCode(code)
    if (wrong) {
      showToast(wrong)
      return null
    }
    this.patch({ loggingIn: true })
    unawaited(keepLoginNumber(phone), notStored)
    const end = await logIn(loginWays.mobile, { mobile: phone, code }, this.page)
    if (end === 'done') {
      forgetSentCode()
      await welcomeUser('登录成功！', this.page)
    } else this.patch({ loggingIn: false, ...(isRefusal(end) && { refused: code }) })
    return end
  }

  /**
   * Logs in, for a page where the code stands beside the number. A refused code leaves its field once the user has read
   * why, unless they have typed another by then. Gives whether the field was emptied.
   */
  async loginOrClearCode(): Promise<boolean> {
    const { code } = this.state
    const end = await this.loginByPhone()
    if (!isRefusal(end)) return false
    await sleep(REFUSAL_READ_MS)
    if (this.page.aborted || this.state.loggingIn || this.state.code !== code) return false
    this.patch({ code: '' })
    return true
  }

  async pasteSmsCodeFromClipboard(): Promise<void> {
    if (!(await showClipboardPermissionNoticeOnce(this.page))) return
    const text = (await platform.clipboard.read()).trim()
    if (this.page.aborted) return
    const wrong = validatePastedCode(text)
    if (wrong) showToast(wrong)
    else this.patch({ code: text })
  }

  #count(seconds: number): void {
    countDown(seconds, this.#countdowns.next(), (countdown) => this.patch({ countdown }))
  }
}

const isRefusal = (end: LoginEnd | null): boolean => end === 'failed' || end === 'refused'
const notStored = (error: unknown) => log.error('保存手机号失败: ', error)
function forgetSentCode(): void {
  const store = KeyValueStore.current
  if (store.read(SENT_CODE) !== null) unawaited(store.remove(SENT_CODE), notStored)
}
