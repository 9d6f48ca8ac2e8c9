import type { ServiceAddresses } from '../browser/ServiceAddresses'

/** The addresses of a service that has everything below one address, such as "http://service.test". */
export const addressesAt = (origin: string): ServiceAddresses => ({
  api: `${origin}/api/`,
  web: `${origin}/web/`,
  im: `${origin}/ws/im`,
  rtc: `${origin}/ws/call`,
  places: `${origin}/map/places`,
})
