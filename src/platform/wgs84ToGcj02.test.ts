import { expect, it } from 'vitest'
import { wgs84ToGcj02 } from './wgs84ToGcj02'

it('shifts positions in China only', () => {
  const shifted = wgs84ToGcj02(39.90733, 116.39108)
  expect(shifted.latitude).toBeCloseTo(39.90873, 4)
  expect(shifted.longitude).toBeCloseTo(116.39732, 4)
  expect(wgs84ToGcj02(50, 10)).toEqual({ latitude: 50, longitude: 10 })
  expect(wgs84ToGcj02(55.8271, 100).latitude).not.toBe(55.8271)
})
