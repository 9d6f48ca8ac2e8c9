import { buildSettings } from '~/core/buildSettings'
import { currentEdition } from '~/core/editions'
import { isJsonMap, parseBool, parseInt, parseString } from '~/core/json'
import { invokeNativeBridge, registerNativeHandler } from '~/core/nativeBridge'
import { log } from '~/platform/log'
import { ChannelError, NOT_IMPLEMENTED } from '~/platform/Platform'
import type { CheckVersionResult } from './CheckVersionResult'

/** What the phone reports when a package of the app has arrived. The phone installs it by itself. */
export interface ApkDownloadRecord {
  readonly path: string
  readonly fileSize: number
  readonly md5Code: string
  readonly cached: boolean
}

/**
 * Whether the app may download a package from an address that a message or a web page names: only over https from the
 * edition's own hosts, since a stranger may have written the address.
 */
export function isApkAddress(address: string): boolean {
  if (!isHttps(address)) return false
  const url = new URL(address)
  const { api, cdn, web } = currentEdition().urls
  const own = [api, cdn, web].filter((one) => URL.canParse(one)).map((one) => new URL(one).host)
  return own.includes(url.host) || buildSettings.apkHosts.includes(url.host)
}

const isHttps = (address: string) => URL.canParse(address) && new URL(address).protocol === 'https:'

/** Starts the download of a package. Gives true when the download is queued, or the phone has the file already. */
export const downloadApk = (address: string): Promise<boolean> =>
  download({ installUrl: address, md5Code: '', newVersion: '' }, isApkAddress)

/**
 * Starts the download of an update that the service offers. Its answer is sealed, so the package may lie on any host.
 */
export const downloadUpdate = (update: Update): Promise<boolean> => download(update, isHttps)

type Update = Pick<CheckVersionResult, 'installUrl' | 'md5Code' | 'newVersion'>

async function download(
  { installUrl, md5Code, newVersion }: Update,
  isTrusted: (address: string) => boolean,
): Promise<boolean> {
  const url = installUrl.trim()
  if (!url) return false
  if (!isTrusted(url)) {
    log.error(`APK 地址不受信任: ${url}`)
    return false
  }
  log(`开始下载 APK: ${url}`)
  registerNativeHandler('apk', 'downloadCompleted', (args) => {
    const { path, fileSize, md5Code, cached } = readDownload(args)
    log(`APK 下载完成: ${path}, size=${fileSize}, md5Code=${md5Code}, cached=${cached}`)
    return true
  })
  try {
    const answer = await invokeNativeBridge('apk', 'download', {
      url,
      md5Code: md5Code.trim(),
      newVersion: newVersion.trim(),
    })
    return isJsonMap(answer) && (answer.enqueued === true || answer.cached === true)
  } catch (error) {
    const missing = error instanceof ChannelError && error.code === NOT_IMPLEMENTED
    log.error(
      missing ? 'native_bridge 未注册，请重新编译并安装 Android 包: ' : '调用原生 APK 下载异常: ',
      error,
    )
    return false
  }
}

export function readDownload(args: Record<string, unknown>): ApkDownloadRecord {
  return {
    path: parseString(args.path),
    fileSize: parseInt(args.fileSize),
    md5Code: parseString(args.md5Code),
    cached: parseBool(args.cached),
  }
}
