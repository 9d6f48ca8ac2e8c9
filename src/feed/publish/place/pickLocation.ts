import { locationService } from '~/home/location/LocationService'
import { log } from '~/platform/log'
import { showToast } from '~/ui/feedback/toast'
import { allPermissionsGranted, requestPermissionsWithRationale } from '~/ui/permissions/requestPermissions'
import type { PublishFormNotifier } from '../PublishFormNotifier'
import type { Place } from './LocationOption'
import { showLocationSheet } from './LocationSheet'
import { reverseGeocodeCity } from './reverseGeocodeCity'

/**
 * Lets the user choose a place for the post. The phone's own position only serves the search: the post names nothing
 * but the chosen place.
 */
export async function pickLocation(form: PublishFormNotifier, page: AbortSignal): Promise<void> {
  const granted = await mayLocate(page)
  page.throwIfAborted()
  log(`添加位置权限结果: ${granted}`)
  if (!granted) {
    form.change({ city: '' })
    return showToast('请先开启位置权限')
  }
  const service = locationService()
  if (!(await service.isCurrent())) await service.getCurrentLocation()
  page.throwIfAborted()
  const fix = service.cachedFix
  const { place: before } = form.state
  const around = fix ?? before?.position
  if (!around) return showToast('暂时无法获取位置，请稍后重试')
  if (fix) log(`添加位置定位成功: ${fix.city || '城市未知'}`)
  if (fix?.city.trim()) form.change({ city: fix.city.trim() })

  const place = await showLocationSheet(around, before, page)
  page.throwIfAborted()
  if (place) await choose(form, place, page)
}

/** Puts the place into the form. Looks up its city where the map service hasn't told it. */
async function choose(form: PublishFormNotifier, place: Place, page: AbortSignal): Promise<void> {
  form.change({ place, city: place.city })
  if (place.city || !place.position) return
  const { latitude, longitude } = place.position
  const city = await reverseGeocodeCity(latitude, longitude, page)
  if (!page.aborted && form.state.place === place) form.change({ place: { ...place, city }, city })
}

async function mayLocate(signal: AbortSignal): Promise<boolean> {
  try {
    return allPermissionsGranted(await requestPermissionsWithRationale(['location'], { signal }))
  } catch (error) {
    log.error('位置权限查询失败: ', error)
    return false
  }
}
