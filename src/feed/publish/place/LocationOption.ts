import { currentEdition } from '~/core/editions'
import { list } from '~/core/record'
import { isOhos, platform } from '~/platform/current'
import { log } from '~/platform/log'
import { PoiRecord } from './PoiRecord'

export interface Position {
  readonly latitude: number
  readonly longitude: number
}

/** The place that a post names, as its author has chosen it. */
export interface Place {
  readonly location: string
  /** Empty while the city isn't known. */
  readonly city: string
  /** Null when the map has no position for the place. */
  readonly position: Position | null
}

/** A row of the list from which the user chooses a place. */
export interface LocationOption {
  readonly title: string
  readonly subtitle: string
  /** Null for a row that only shows a message. */
  readonly place: Place | null
}

const MOST = 12
const places = list.strict(PoiRecord)

/** Gives the places around a position, or those that fit the keyword. A place that is chosen already comes last. */
export async function buildLocationOptions(
  around: Position,
  keyword: string,
  chosen: Place | null,
): Promise<LocationOption[]> {
  const found = (await queryPlaces(around, keyword)).slice(0, MOST)
  const options: LocationOption[] = found.map((poi) => optionOf(poi, keyword ? null : around))
  if (chosen) options.push({ title: chosen.location, subtitle: '当前已选位置', place: chosen })
  else if (options.length === 0 && !keyword) {
    options.push({ title: '附近位置', subtitle: '暂无附近位置数据', place: null })
  }
  const seen = new Set<string>()
  return options.filter((option) => {
    const key = locationOptionKey(option)
    return !seen.has(key) && seen.add(key)
  })
}

export const locationOptionKey = ({ title, subtitle }: LocationOption): string => `${title}|${subtitle}`

/** Makes a row of the list. A nearby place without a position gets the position around which it was found. */
function optionOf({ title, snippet, city, latitude, longitude }: PoiRecord, near: Position | null) {
  const position = latitude !== null && longitude !== null ? { latitude, longitude } : near
  const subtitle = [snippet, city].find((text) => text.trim()) ?? (near ? '附近位置' : '搜索结果')
  return { title, subtitle, place: { location: title, city: city.trim(), position } }
}

/** Asks the phone for places; empty when there are none or the phone can't tell. */
async function queryPlaces({ latitude, longitude }: Position, keyword: string): Promise<PoiRecord[]> {
  const amapKey = currentEdition().keys.map
  if (!isOhos() && !amapKey) return []
  const method = keyword ? 'queryPois' : 'queryNearbyPois'
  log(`开始请求原生 POI: method=${method}, platform=${isOhos() ? 'ohos' : 'native'}`)
  try {
    const answer = await platform.channels.invoke('native_location', method, {
      amapKey,
      keyword: keyword || null,
      lat: latitude,
      lng: longitude,
    })
    if (answer === null) log(`原生 POI 返回空结果对象: method=${method}`)
    const found = places.read(answer ?? []).filter(({ title }) => title.trim())
    log(`原生 POI 返回完成: method=${method}, count=${found.length}`)
    return found
  } catch (error) {
    log.error(`原生 POI 查询失败: method=${method}`, error)
    return []
  }
}
