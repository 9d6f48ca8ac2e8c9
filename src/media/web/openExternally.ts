import { platform } from '~/platform/current'
import { log } from '~/platform/log'
import { tellFailure } from '~/ui/feedback/errors'
import { showToast } from '~/ui/feedback/toast'
import { otherApps } from './otherApps'

/** The allowed schemes. Others could start anything. */
const schemes = new Set(['http:', 'https:', ...otherApps])

/** Opens an address in another app; false when this isn't allowed or fails. */
function launch(address: string): boolean {
  const url = URL.canParse(address) ? new URL(address) : null
  return url !== null && schemes.has(url.protocol) && platform.openOutside(url.href)
}

/** Opens an address in another app. Only logs a failure. */
export function openUrlExternally(url: string): void {
  try {
    if (!launch(url)) log(`无法打开 URL: ${url}`)
  } catch (error) {
    log.error('打开 URL 失败: ', error)
  }
}

/** Opens a link that the user has tapped, and tells them when that fails. */
export function openExternalLink(url: string): void {
  try {
    if (!launch(url)) showToast(`无法打开链接: ${url}`)
  } catch (error) {
    tellFailure(error, '打开链接失败: ')
  }
}
