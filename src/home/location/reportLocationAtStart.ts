import { buildSettings } from '~/core/buildSettings'
import { fetchText } from '~/net/fetchText'
import { log } from '~/platform/log'
import { locationApi, locationService } from './LocationService'

/** Tells the server once a login where the user is: the phone's position, and the place of its IP address. */
export async function reportLocationAtStart(signal: AbortSignal): Promise<void> {
  await locationService().getCurrentLocation()
  try {
    const { status, text } = await fetchText(buildSettings.ipLocationUrl, { timeoutMs: 10_000, signal })
    if (status !== 200 || !text.trim()) return
    await locationApi.saveIPLocation({ ipLocation: text }, { signal })
  } catch (error) {
    if (!signal.aborted) log.error('IP 查询失败: ', error)
  }
}
