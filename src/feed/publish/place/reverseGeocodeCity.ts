import { buildSettings } from '~/core/buildSettings'
import { isJsonMap, parseJsonMap, parseString } from '~/core/json'
import { fetchText } from '~/net/fetchText'
import { log } from '~/platform/log'

/** Gives the city of a position, or its province if the map names no city; empty when neither can be found out. */
export async function reverseGeocodeCity(
  latitude: number,
  longitude: number,
  signal: AbortSignal,
): Promise<string> {
  const url = new URL(buildSettings.reverseGeocodeUrl)
  const query = { output: 'json', location: `${longitude},${latitude}`, extensions: 'base', roadlevel: '0' }
  for (const [name, value] of Object.entries(query)) url.searchParams.set(name, value)
  try {
    const { text } = await fetchText(url.href, { timeoutMs: 10_000, signal })
    return cityOf(text)
  } catch (error) {
    if (!signal.aborted) log.error('反查城市失败: ', error)
    return ''
  }
}

export function cityOf(answer: string): string {
  const { status, regeocode } = parseJsonMap(answer) ?? {}
  if (String(status) !== '1' || !isJsonMap(regeocode) || !isJsonMap(regeocode.addressComponent)) return ''
  const { city, province } = regeocode.addressComponent
  return named(city) || named(province)
}

/** Reads a name. For an unknown name the map service sends an empty list, or a word such as "null". */
function named(value: unknown): string {
  const text = parseString(value).trim()
  return ['[]', 'null', 'false'].includes(text) ? '' : text
}
