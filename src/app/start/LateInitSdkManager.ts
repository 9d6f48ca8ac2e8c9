import { guarded } from '~/core/guarded'
import { KeyValueStore } from '~/core/KeyValueStore'
import { invokeNativeBridge } from '~/core/nativeBridge'
import { deviceRiskService } from '~/core/sdk/DeviceRiskService'
import { sleep } from '~/core/signals'
import { readOaid, syncAndroidId } from '~/net/identity'
import { appApi } from '~/net/services/appApi'
import { log } from '~/platform/log'
import { randomId } from '~/platform/randomId'
import { logged } from './logged'

const FINGERPRINT_ANSWER_MS = 8000
const tag = 'LateInitSdkManager: '

/**
 * Starts the SDKs of others after the user's consent, without delaying the app. The device fingerprint comes first,
 * since later reports carry its id, but nothing waits for it longer than 8 s.
 */
export class LateInitSdkManager {
  #started = false
  #continued = false

  constructor(
    private readonly api: Pick<typeof appApi, 'start' | 'active' | 'conversionStart'> = appApi,
    private readonly fingerprint: Pick<typeof deviceRiskService, 'create'> = deviceRiskService,
  ) {}

  async start(): Promise<void> {
    if (this.#started) return
    this.#started = true
    setTimeout(() => void this.continueAfterDeviceId(), FINGERPRINT_ANSWER_MS)
    await logged(`${tag}通知原生延迟初始化失败: `, invokeNativeBridge('late_init', 'initSdk'))
    try {
      await this.fingerprint.create({
        succeeded: () => void this.continueAfterDeviceId(300),
        failed: () => void this.continueAfterDeviceId(),
      })
    } catch (error) {
      log.error(`${tag}数美初始化异常，继续后续链路: `, error)
      void this.continueAfterDeviceId()
    }
  }

  /**
   * Starts everything that follows the fingerprint. Called after its answer, its failure and its silence; only the
   * first call counts.
   */
  async continueAfterDeviceId(delay = 0): Promise<void> {
    if (this.#continued) return
    this.#continued = true
    if (delay > 0) await sleep(delay)
    void this.reportAppStartOnce()
    await logged(`${tag}同步 aid 失败: `, syncAndroidId())
    await logged(`${tag}头条初始化异常，继续上报 OAID: `, this.#startConversionSdk())
    await sleep(1000)
    await this.reportOaidSourceOnce()
  }

  readonly reportAppStartOnce = guarded(async () => {
    const store = KeyValueStore.current
    if (store.readBool('has_app_start')) return
    await sleep(200)
    if (!store.readString('uuid'))
      await store.write('uuid', await makeDeviceId(store.readString('sm_device_id')))
    await this.api.start()
    await store.write('has_app_start', true)
  }, told('appStart 失败: '))

  readonly reportOaidSourceOnce = guarded(async () => {
    const store = KeyValueStore.current
    if (store.readBool('oaid_report')) return
    const { oaid, source } = await readOaid()
    if (!oaid || !source) return
    await this.api.active({ oaidSource: source })
    await store.write('oaid_report', true)
    log(`${tag}OAID 来源已上报 source=${source}`)
  }, told('OAID 来源上报失败: '))

  async #startConversionSdk(): Promise<void> {
    const smDeviceId = KeyValueStore.current.readString('sm_device_id') ?? ''
    const ready = await logged(
      `${tag}头条 AppConvert 初始化异常: `,
      invokeNativeBridge('late_init', 'initByteAd', { smDeviceId }),
    )
    if (ready === true) {
      void logged(`${tag}BDConvertInit 上报失败: `, this.api.conversionStart({ appStart: 'true' }))
    }
  }
}

const told = (failure: string) => (error: unknown) => log.error(tag + failure, error)

async function makeDeviceId(fingerprint: string | null): Promise<string> {
  if (!fingerprint) return crypto.randomUUID?.() ?? randomId()
  const { md5 } = await import('./md5')
  return md5(fingerprint)
}

export const lateInitSdkManager = new LateInitSdkManager()
