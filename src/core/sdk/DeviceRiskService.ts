import { platform } from '~/platform/current'
import { log, masked } from '~/platform/log'
import { currentEdition } from '../editions'
import { isJsonMap, parseInt, parseString } from '../json'
import { KeyValueStore } from '../KeyValueStore'
import { withTimeout } from '../withTimeout'

const CHANNEL = 'sm_fraud'

/** The device-fingerprint service. Its id goes with every login, so that the service can recognise a farm of phones. */
export class DeviceRiskService {
  #created = false

  /** Asks for the fingerprint. The answer comes through one of the callbacks, perhaps late or never. */
  async create({ succeeded, failed }: { succeeded(): void; failed(): void }): Promise<void> {
    if (this.#created) return
    const store = await KeyValueStore.instance()
    platform.channels.handle(CHANNEL, async (method, given) => {
      const args = isJsonMap(given) ? given : {}
      if (method === 'onSuccess') {
        const serverId = parseString(args.serverId)
        await store.writeAll({ sm_device_id: serverId, sm_id_created: true })
        log(`数美 serverId = ${masked(serverId)}`)
        succeeded()
      } else if (method === 'onError') {
        await store.write('sm_id_created', false)
        log.error(`数美初始化失败 errorCode=${parseInt(args.errorCode)}`)
        failed()
      } else throw new Error('Unrecognized method')
    })
    const { fingerprintOrganisation, fingerprintPublicKey } = currentEdition().keys
    await platform.channels.invoke(CHANNEL, 'create', {
      organization: fingerprintOrganisation,
      appId: 'default',
      publicKeyAndroid: fingerprintPublicKey,
      publicKeyIOS: fingerprintPublicKey,
      publicKeyHarmony: fingerprintPublicKey,
      notCollect: ['apps', 'ssid', 'bssid', 'cell', 'locationCls', 'wifiip'],
    })
    this.#created = true
  }

  /** The id that goes with a login; "" when there is none within 2 s. */
  readDeviceId(): Promise<string> {
    return withTimeout<string>(
      async (answer) => {
        try {
          answer(parseString(await platform.channels.invoke(CHANNEL, 'getDeviceId')))
        } catch (error) {
          log.error('读取数美设备号失败: ', error)
          answer('')
        }
      },
      2000,
      '',
    )
  }
}

export const deviceRiskService = new DeviceRiskService()
