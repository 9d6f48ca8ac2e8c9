import { buildSettings } from '~/core/buildSettings'
import { isJsonMap, parseString } from '~/core/json'
import { KeyValueStore } from '~/core/KeyValueStore'
import { invokeNativeBridge } from '~/core/nativeBridge'
import { isOhos, platform } from '~/platform/current'
import { log } from '~/platform/log'

/**
 * What the service is told of device and installation with each request. Gathered at the start and again after the
 * user's consent; what the phone doesn't know stays "".
 */
export interface Identity {
  readonly brand: string
  readonly model: string
  readonly osVersion: string
  readonly appVersion: string
  /** The device's id; only HarmonyOS has one. */
  readonly deviceId: string
  readonly userAgent: string
  /**
   * Where the installation came from: the channel, and the codes "f", "e" and "c", of which "c" is also the internal
   * channel.
   */
  readonly channel: string
  readonly f: string
  readonly e: string
  readonly c: string
}

export let identity: Identity = {
  brand: '',
  model: '',
  osVersion: '',
  appVersion: '',
  deviceId: '',
  userAgent: '',
  channel: buildSettings.channel,
  f: '',
  e: '',
  c: '',
}
const learn = (fields: Partial<Identity>) => {
  identity = { ...identity, ...fields }
}

export const channelCodes = (): Pick<Identity, 'channel' | 'f' | 'e' | 'c'> => identity

export async function initChannel(): Promise<void> {
  const answer = await platform.channels.invoke('app_channel', 'getChannel').catch(() => null)
  learn({ channel: parseString(isJsonMap(answer) ? answer.channel : answer).trim() || buildSettings.channel })
}

export async function initChannelCodes(): Promise<void> {
  await Promise.all([
    readNativeChannelCode('getChannelCode').then((f) => learn({ f })),
    readNativeChannelCode('getExternalChannel').then((e) => learn({ e })),
    readNativeChannelCode('getInnerChannel').then((c) => learn({ c })),
  ])
  log(`渠道码初始化完成: f=${identity.f}, e=${identity.e}, c=${identity.c}`)
}

/** Asks the phone for a code; "" when the phone has none. */
async function readNativeChannelCode(method: string): Promise<string> {
  try {
    const answer = await invokeNativeBridge('channel', method)
    return typeof answer === 'string' ? answer.trim() : ''
  } catch (error) {
    log.error(`读取原生渠道码失败: channel.${method}, `, error)
    return ''
  }
}

export function initApiVersion(): void {
  learn({ appVersion: platform.appVersion })
}

/**
 * Learns device and versions. A phone app knows the device better than its web view, so its answers replace those of
 * the browser.
 */
export async function initRequestHeaderInfo(): Promise<void> {
  const { manufacturer, model, osVersion } = await platform.device()
  learn({ brand: manufacturer, model, osVersion, appVersion: platform.appVersion })
  const ask = async (method: string, field: 'brand' | 'model' | 'osVersion' | 'appVersion' | 'deviceId') => {
    const answer = await readHeaderBridge(method)
    if (answer) learn({ [field]: answer })
  }
  await Promise.all([
    ask('getBrand', 'brand'),
    ask('getModel', 'model'),
    ask('getOsVersion', 'osVersion'),
    ask('getVersionName', 'appVersion'),
    isOhos() && ask('getDeviceId', 'deviceId'),
  ])
  log(`API 版本初始化完成: ${identity.appVersion}`)
}

/** Learns the user agent. Has to run after `initRequestHeaderInfo`, which learns the system's version. */
export function initUserAgent(): void {
  learn({ userAgent: `Mozilla/5.0 (Linux; Android ${identity.osVersion}) AppleWebKit/537.36` })
}

/** Stores the id that Android gives the installation, unless an id is stored already. */
export async function syncAndroidId(): Promise<void> {
  const store = KeyValueStore.current
  if (isOhos() || store.readString('android_id')) return
  const id = await readHeaderBridge('getAndroidId')
  if (id) await store.write('android_id', id)
}

/** The device's advertising id, and who gave it; "" for each when the device has none. */
export async function readOaid(): Promise<{ oaid: string; source: string }> {
  const store = KeyValueStore.current
  const oaid = store.readString('msa_oaid') || (await readHeaderBridge('getOaid'))
  const source = oaid && (store.readString('oaid_source') || (isOhos() ? 'ohos' : 'msa'))
  if (oaid) await store.writeAll({ msa_oaid: oaid, oaid_source: source })
  return { oaid, source }
}

async function readHeaderBridge(method: string): Promise<string> {
  try {
    return parseString(await platform.channels.invoke('native_header', method))
  } catch (error) {
    log.error(`native_header.${method} 失败: `, error)
    return ''
  }
}
