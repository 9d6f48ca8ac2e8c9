import { isNotOhosPlatform, platform } from '~/platform/current'
import { log, masked } from '~/platform/log'
import { Listeners, type Listening } from '~/platform/untilStopped'
import { currentEdition } from '../editions'
import { isJsonMap } from '../json'
import { int, maybe, type RecordOf, record, text } from '../record'

/** WeChat's answer to a login, a share or a payment; all answers come on one stream. */
export const WeChatResponse = record('WeChatResponse', {
  type: int(),
  /** 0 after a success, -2 when the user has cancelled. */
  errCode: int(-999),
  errStr: maybe(text()),
  transaction: maybe(text()),
  openId: maybe(text()),
  code: maybe(text()),
  state: maybe(text()),
  lang: maybe(text()),
  country: maybe(text()),
})
export type WeChatResponse = RecordOf<typeof WeChatResponse>

/** The `type` of an answer that says who the user is in WeChat. */
const AUTHORISATION = 1
export const isAuthorisation = ({ type }: WeChatResponse): boolean => type === AUTHORISATION

/** A payment as WeChat takes it. */
interface WeChatPayment {
  readonly appId: string
  readonly partnerId: string
  readonly prepayId: string
  readonly package: string
  readonly nonce: string
  readonly timestamp: number
  readonly sign: string
}

/** The native side's channels: those of the SDK on Android, those of the app on HarmonyOS. */
const channels = {
  android: { calls: 'wechat_sdk', events: 'wechat_sdk_events' },
  ohos: { calls: 'native_wechat', events: 'native_wechat_events' },
} as const

class WeChatService {
  #registered = false
  readonly #listeners = new Listeners<[WeChatResponse]>()

  /** Runs the listener for every response, in the order of arrival. */
  onResponse(listener: (response: WeChatResponse) => void, listening?: Listening): () => void {
    return this.#listeners.add(listener, listening)
  }

  async ensureRegistered(): Promise<void> {
    if (this.#registered) return
    const appId = currentEdition().keys.weChatAppId
    if (!appId) {
      log('微信 SDK 未配置 appId，跳过注册')
      return
    }
    const { calls, events } = channels[platform.name]
    try {
      const registered = isNotOhosPlatform()
        ? await platform.channels.invoke(calls, 'registerApp', { appId, iOS: false, android: true })
        : await platform.channels.invoke(calls, 'initialize', { appId })
      if (registered !== true) return
      this.#registered = true
      platform.channels.events(events, (event) => this.publish(event))
    } catch (error) {
      log.error('微信 SDK 初始化失败: ', error)
    }
  }

  /** Logs an error when WeChat is not ready for an action, and gives whether it is; the action goes on in any case. */
  ensureInitialized(action: string): boolean {
    if (!this.#registered) log.error(`微信 SDK 未初始化，无法执行 ${action}`)
    return this.#registered
  }

  /** Whether WeChat is installed; false too when the phone cannot tell. */
  async isWeChatInstalled(): Promise<boolean> {
    return (await this.#call('isWeChatInstalled')) === true
  }

  /**
   * Sends the user to WeChat to be identified; features call `weChatAuth`, which uses this method. A response
   * tells what has become of it, with the same state. Rejects when WeChat cannot be opened.
   */
  async startLoginAuth(state: string): Promise<void> {
    this.ensureInitialized('login')
    const asked = { scope: 'snsapi_userinfo', state }
    if (isNotOhosPlatform()) {
      const hasOpened = await platform.channels.invoke(channels.android.calls, 'login', asked)
      if (hasOpened === false) throw new Error('无法打开微信')
      return
    }
    const appId = currentEdition().keys.weChatAppId
    const answer = await platform.channels.invoke(channels.ohos.calls, 'login', { appId, ...asked })
    this.publish(isJsonMap(answer) ? answer : { type: AUTHORISATION, errCode: -2, errStr: '用户取消', state })
  }

  /**
   * Gives a picture of this device to WeChat: to a chat that the user chooses there (scene 0), or to their moments
   * (scene 1). True when WeChat has opened; a response tells what has become of it.
   */
  async shareImageFile(filePath: string, scene: 0 | 1, title: string): Promise<boolean> {
    this.ensureInitialized('shareImageFile')
    return (await this.#call('shareImage', { filePath, scene, title })) === true
  }

  /**
   * Sends the user to WeChat to pay; a response tells what has become of it. False when WeChat has not opened; rejects
   * when the phone fails or doesn't answer, and the user may be paying all the same.
   */
  async pay(order: WeChatPayment): Promise<boolean> {
    this.ensureInitialized('pay')
    return (await platform.channels.invoke(channels[platform.name].calls, 'pay', order)) !== false
  }

  /** Calls a method of the native side; null when the call fails. */
  async #call(method: string, args?: object): Promise<unknown> {
    try {
      return await platform.channels.invoke(channels[platform.name].calls, method, args)
    } catch (error) {
      log.error(`微信 ${method} 失败: `, error)
      return null
    }
  }

  /** Passes a response to all listeners. Anything but a map with fields is ignored. */
  publish(event: unknown): void {
    if (!isJsonMap(event) || Object.keys(event).length === 0) return
    const response = WeChatResponse.read(event)
    log(`微信回调: type=${response.type}, errCode=${response.errCode}, code=${masked(response.code)}`)
    this.#listeners.tell(response)
  }
}

export const weChatService = new WeChatService()
