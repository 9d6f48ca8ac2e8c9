import { PoiRecord } from '~/feed/publish/place/PoiRecord'
import { nearestCity } from '~/platform/browser/channels/nearestCity'
import { feature } from '../../feature'
import { json, plain } from '../../files'
import { placesAt } from './places'

/**
 * Looks up places and cities, as a map service does. A real map service wants a secret key, which a browser must not
 * know: therefore the service asks it.
 */
export const map = feature({
  files: {
    'map/ip': () => plain('当前 IP：127.0.0.1  来自于：中国 上海 上海'),

    'map/regeo': ({ query }) => {
      const [longitude = Number.NaN, latitude = Number.NaN] = (query.get('location') ?? '')
        .split(',')
        .map(Number)
      const { province, city } = nearestCity(latitude, longitude)
      // The map service gives an empty list for an unknown city.
      const regeocode = { addressComponent: { province, city: city || [] } }
      return json({ status: '1', regeocode })
    },

    'map/places': ({ query }) => {
      const [latitude, longitude] = [Number(query.get('lat')), Number(query.get('lng'))]
      return json(placesAt(latitude, longitude, query.get('keyword') ?? '').map(PoiRecord.write))
    },
  },
})
