import { Notifier } from '~/core/Notifier'
import { isAuthorisation, type WeChatResponse, weChatService } from '~/core/sdk/WeChatService'
import { latest } from '~/core/signals'
import { untilBack } from '~/core/untilBack'
import { log } from '~/platform/log'
import { randomId } from '~/platform/randomId'
import { errorToMessage } from '~/ui/feedback/errors'
import { showToast } from '~/ui/feedback/toast'
import { reportEvent } from '../reportEvent'
import { askedWeChat } from './askedWeChat'

const CANCELLED = -2

/** What the app asks WeChat for. Each purpose has its own words for what can go wrong. */
const purposes = {
  login: {
    notOpened: (error: unknown) => `微信登录拉起失败: ${errorToMessage(error)}`,
    cancelled: '已取消微信登录',
    withoutCode: '微信授权成功，但未获取到登录凭证',
  },
  bind: {
    notOpened: () => '拉起微信授权失败，请稍后重试',
    cancelled: '已取消微信授权',
    withoutCode: '微信授权成功，但未获取到绑定凭证',
  },
}
type WeChatPurpose = keyof typeof purposes

/**
 * Asks WeChat who the user is there. The notifier's state is the purpose of the request while the user is away in
 * WeChat; the page shows meanwhile that it waits. The user may come back before the answer, which still counts until
 * WeChat is asked again or the page has closed.
 */
class WeChatAuth extends Notifier<WeChatPurpose | null> {
  readonly #attempts = latest()

  constructor() {
    super(null)
  }

  /**
   * Gives a code by which the service learns who the user is in WeChat. Null when there is none: the user has been told
   * why, the answer is no longer wanted, or an earlier request is still open.
   */
  async authorize(purpose: WeChatPurpose, page: AbortSignal): Promise<string | null> {
    if (this.state || page.aborted) return null
    const words = purposes[purpose]
    const signal = AbortSignal.any([page, this.#attempts.next()])
    signal.addEventListener('abort', () => this.publish(null), { once: true })
    this.publish(purpose)
    try {
      const response = await this.#ask(purpose, signal)
      if (signal.aborted) return null
      askedWeChat.take()
      return codeIn(response, words)
    } catch (error) {
      log.error('微信授权失败: ', error)
      if (!signal.aborted) showToast(words.notOpened(error))
    } finally {
      // An aborted signal may mean that a newer attempt is open, which must go on.
      if (!signal.aborted) this.#attempts.abort()
    }
    return null
  }

  /** Waits for the answer to a login from before the phone has ended the app, by that login's `state`. */
  async resume(state: string, page: AbortSignal): Promise<string | null> {
    const answered = answerTo(state, AbortSignal.any([page, this.#attempts.next()]))
    await weChatService.ensureRegistered()
    const response = await answered
    return response && codeIn(response, purposes.login)
  }

  /** Opens WeChat and waits for its answer to this very request. Null when WeChat is not installed. */
  async #ask(purpose: WeChatPurpose, signal: AbortSignal): Promise<WeChatResponse | null> {
    await weChatService.ensureRegistered()
    if (!(await weChatService.isWeChatInstalled()) || signal.aborted) return null
    if (purpose === 'login') void reportEvent('OpenLogin', 'Wechat')
    const state = randomId()
    const answered = answerTo(state, signal)
    if (purpose === 'login') askedWeChat.keep(state)
    untilBack(signal).then(
      () => this.publish(null),
      () => {},
    )
    const opened = weChatService.startLoginAuth(state)
    return Promise.race([answered, opened.then(() => answered)])
  }
}

/** WeChat's answer to the request with this `state`; null when nobody waits for it any more. */
const answerTo = (state: string, signal: AbortSignal) =>
  new Promise<WeChatResponse | null>((resolve) => {
    signal.addEventListener('abort', () => resolve(null), { once: true })
    weChatService.onResponse((response) => answers(response, state) && resolve(response), { signal })
  })

/** The code in WeChat's answer. Without one the user reads why, and the result is null. */
function codeIn(response: WeChatResponse | null, words: (typeof purposes)[WeChatPurpose]): string | null {
  if (response?.errCode === 0 && response.code) return response.code
  showToast(response ? wordsOf(response, words) : '请先安装微信')
  return null
}

/** Whether WeChat's response belongs to the request with this `state`. A cancelled request may come back without it. */
const answers = (response: WeChatResponse, state: string): boolean =>
  isAuthorisation(response) && (response.state === state || (response.errCode !== 0 && !response.state))

function wordsOf({ errCode, errStr }: WeChatResponse, words: (typeof purposes)[WeChatPurpose]): string {
  if (errCode === 0) return words.withoutCode
  if (errCode === CANCELLED) return words.cancelled
  return errStr ? `微信授权失败：${errStr}` : '微信授权失败，请稍后重试'
}

export const weChatAuth = new WeChatAuth()
