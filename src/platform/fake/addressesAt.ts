import type { ServiceAddresses } from '../browser/ServiceAddresses'

/** A service that has everything at one address, such as "http://service.test". */
export const addressesAt = (origin: string): ServiceAddresses => ({
  api: `${origin}/api/`,
  web: `${origin}/web/`,
  im: `${origin}/ws/im`,
  rtc: `${origin}/ws/call`,
  places: `${origin}/map/places`,
})
