import { currentEdition } from '~/core/editions'
import { fetchText } from '~/net/fetchText'
import { log } from '~/platform/log'
import { locationApi, locationService } from './LocationService'

/** Answers with one line of text about the caller's address and its region. */
const ipLocationUrl = (): string =>
  (import.meta.env?.VITE_IP_LOCATION_URL as string | undefined) ??
  new URL('/map/ip', currentEdition().urls.api).href

/** Tells the server once a login where the user is: by the device, and by the network's address. */
export async function reportLocationAtStart(signal: AbortSignal): Promise<void> {
  await locationService().getCurrentLocation()
  try {
    const { status, text } = await fetchText(ipLocationUrl(), { timeoutMs: 10_000, signal })
    if (status !== 200 || !text.trim()) return
    await locationApi.saveIPLocation({ ipLocation: text }, { signal })
  } catch (error) {
    if (!signal.aborted) log.error('IP 查询失败: ', error)
  }
}
