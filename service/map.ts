import { nearestCity } from '~/platform/browser/channels/nearestCity'
import { HttpError } from './http'

/**
 * The map service's look-ups. The real one wants a key with each; a browser never sends one, so it stands on
 * this side.
 */
export function answerMap(path: string, query: URLSearchParams): { type: string; body: string } {
  if (path === 'ip') {
    return { type: 'text/plain; charset=utf-8', body: '当前 IP：127.0.0.1  来自于：中国 上海 上海' }
  }
  if (path === 'regeo') {
    const [longitude = Number.NaN, latitude = Number.NaN] = (query.get('location') ?? '')
      .split(',')
      .map(Number)
    const { province, city } = nearestCity(latitude, longitude)
    // An unknown city comes as an empty list.
    const regeocode = { addressComponent: { province, city: city || [] } }
    return { type: 'application/json', body: JSON.stringify({ status: '1', regeocode }) }
  }
  throw new HttpError(404, 'No such look-up')
}
