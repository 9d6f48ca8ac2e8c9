import type { DeviceInfo } from '../Platform'

/**
 * Chromium's data about the browser, which tell the phone's model when they are asked for it. Other browsers have the
 * model in the user agent or not at all.
 */
interface UserAgentData {
  brands: { brand: string }[]
  platform: string
  getHighEntropyValues(names: string[]): Promise<{ model?: string; platformVersion?: string }>
}

let reading: Promise<DeviceInfo> | undefined

export function readDeviceInfo(): Promise<DeviceInfo> {
  reading ??= read()
  return reading
}

async function read(): Promise<DeviceInfo> {
  const hints = (navigator as Navigator & { userAgentData?: UserAgentData }).userAgentData
  const details = await hints?.getHighEntropyValues(['model', 'platformVersion']).catch(() => null)
  const told = fromUserAgent(navigator.userAgent)
  return {
    manufacturer: told.manufacturer,
    model: details?.model || told.model,
    osVersion: details?.platformVersion || told.osVersion,
  }
}

/** Reads the device from the user agent. The browser's name stands for the manufacturer, which pages don't learn. */
export function fromUserAgent(agent: string): DeviceInfo {
  const manufacturer =
    [
      ['Edg', 'Microsoft'],
      ['Firefox', 'Mozilla'],
      ['Chrome', 'Google'],
      ['Safari', 'Apple'],
    ].find(([mark]) => agent.includes(mark!))?.[1] ?? 'Browser'
  const android = /Android ([\d.]+)(?:; ([^;)]+))?/.exec(agent)
  if (android) return { manufacturer, model: android[2]?.trim() || 'Android', osVersion: android[1]! }
  const system = /iPhone|iPad|Macintosh|Windows|CrOS|Linux/.exec(agent)?.[0] ?? 'Web'
  const version = /(?:Windows NT|Mac OS X|iPhone OS|CPU OS) ([\d._]+)/.exec(agent)?.[1] ?? ''
  return { manufacturer, model: system, osVersion: version.replaceAll('_', '.') }
}
