import { isJsonMap, type JsonMap, parseInt, parseString } from '~/core/json'
import { withTimeout } from '~/core/withTimeout'
import { isOhos, platform } from '~/platform/current'
import { log, masked } from '~/platform/log'

const CHANNEL = 'carrier_login'
const LIMIT_MS = 10_000

const FETCHED = 7000
const LOGGED_IN = 6000
const CANCELLED = 6002

/** How the visit to the carrier's page has ended. */
export type OneClickAuthResult =
  | { readonly end: 'token'; readonly token: string }
  /** "otherNumber": the user wants to type a number and log in with that. */
  | { readonly end: 'cancelled' | 'otherNumber' | 'failed' }

/**
 * Login with the number of the phone's own card. The carrier tells the number in advance, shows a page of its own and
 * gives a token, by which the service learns the number. HarmonyOS doesn't offer this.
 */
class OneClickLoginService {
  #setUp: Promise<JsonMap> | null = null
  #number: Promise<boolean> | null = null

  /**
   * Asks the carrier for the number of the phone's card. Gives whether the carrier knows it. All calls share one
   * request; after a failure the next call asks again.
   */
  prefetchNumber(): Promise<boolean> {
    const number = this.#number ?? this.#prefetch()
    this.#number = number
    void number.then((isThere) => {
      if (!isThere && this.#number === number) this.#number = null
    })
    return number
  }

  /** Forgets the carrier's answer, so that the next attempt asks again. */
  resetPrefetch(): void {
    this.#number = null
  }

  async checkVerifyEnable(): Promise<boolean> {
    return (await this.#ask('checkVerifyEnable')).result === true
  }

  /**
   * Shows the carrier's page. Resolves when that page has answered, or when `page`, the login page, has closed. `heard`
   * gets the carrier's number for each thing that the user does.
   */
  async openAuthPage(
    layout: object,
    heard: (event: number) => void,
    page: AbortSignal,
  ): Promise<OneClickAuthResult> {
    let leave = (_: 'otherNumber' | 'cancelled') => {}
    const left = new Promise<OneClickAuthResult>((resolve) => {
      leave = (end) => resolve({ end })
    })
    page.addEventListener('abort', () => leave('cancelled'), { once: true })
    const stop = platform.channels.events(`${CHANNEL}_events`, (event) => {
      if (!isJsonMap(event)) return
      if (event.action === 'otherNumber') leave('otherNumber')
      else if (event.action === 'close') leave('cancelled')
      else heard(parseInt(event.code))
    })
    try {
      return await Promise.race([left, this.#login(layout)])
    } finally {
      stop()
      void this.#ask('dismiss')
    }
  }

  async #login(layout: object): Promise<OneClickAuthResult> {
    const answer = await platform.channels
      .invoke(CHANNEL, 'openAuthPage', { layout, timeout: LIMIT_MS })
      .catch((error) => log.error('一键登录授权页打开失败: ', error))
    const { code, message, operator } = isJsonMap(answer) ? answer : {}
    const token = code === LOGGED_IN ? parseString(message) : ''
    log(`一键登录回调: code=${code}, message=${token ? masked(token) : message}, operator=${operator}`)
    if (token) return { end: 'token', token }
    return { end: code === CANCELLED ? 'cancelled' : 'failed' }
  }

  async #prefetch(): Promise<boolean> {
    if (isOhos()) return false
    this.#setUp ??= this.#ask('setUp', { channel: 'developer-default', timeout: LIMIT_MS })
    await this.#setUp
    if ((await this.#ask('isInitSuccess')).result !== true) {
      this.#setUp = null
      return false
    }
    if (!(await this.checkVerifyEnable())) return false
    const { code, message } = await this.#ask('preLogin', { timeout: LIMIT_MS })
    log(`预取号结果: [${code}] ${message}`)
    return code === FETCHED
  }

  /** Calls the phone's login service. Gives an empty answer when it is missing or doesn't answer in time. */
  async #ask(method: string, args?: object): Promise<JsonMap> {
    const answer = await withTimeout<unknown>(
      (answered) => platform.channels.invoke(CHANNEL, method, args).then(answered),
      LIMIT_MS,
      null,
    )
    log(`一键登录 ${method}: ${JSON.stringify(answer)}`)
    return isJsonMap(answer) ? answer : {}
  }
}

export const oneClickLoginService = new OneClickLoginService()
