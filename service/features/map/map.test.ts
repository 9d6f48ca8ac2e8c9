import { expect, test } from 'vitest'
import { startService } from '../../startService'

test('the map knows places around a position, the nearest first, and finds them by what they are', async () => {
  const service = await startService({ port: 0, quiet: true })
  const at = { lat: 30.25, lng: 120.17 }
  const ask = async (keyword = '') => {
    const query = new URLSearchParams({ lat: String(at.lat), lng: String(at.lng), keyword })
    return (await fetch(`${service.url}map/places?${query}`)).json()
  }
  const [near, cafes, again, nothing] = await Promise.all([ask(), ask('咖啡'), ask('咖啡'), ask('火星')])
  await service.close()
  const distances = near.map(({ latitude, longitude }: { latitude: number; longitude: number }) =>
    Math.hypot(latitude - at.lat, longitude - at.lng),
  )
  expect(distances).toEqual([...distances].sort((a, b) => a - b))
  expect([near.length, near[0].city, cafes.length, nothing]).toEqual([20, '杭州市', 4, []])
  expect(again).toEqual(cafes)
})
