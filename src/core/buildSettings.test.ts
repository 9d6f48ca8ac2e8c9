import { afterEach, expect, test, vi } from 'vitest'

afterEach(() => {
  vi.unstubAllEnvs()
})

/** The addresses that a build with these settings uses when its page comes from another address. */
async function settingsOf(settings: Readonly<Record<string, string>>) {
  vi.stubGlobal('location', new URL('https://app.test/home'))
  for (const [name, value] of Object.entries(settings)) vi.stubEnv(name, value)
  vi.resetModules()
  return (await import('./buildSettings')).buildSettings
}

test('whatever a build does not name lies beside its API, and nothing at the address of the page', async () => {
  const { urls, inBrowser, ipLocationUrl, reverseGeocodeUrl } = await settingsOf({
    // Whether an address ends in "/" makes no difference.
    VITE_API_URL: 'https://api.test/v1',
    VITE_CDN_URL: 'https://cdn.test/',
    VITE_WEB_URL: 'https://web.test',
  })
  expect(urls).toMatchObject({ web: 'https://web.test/', uploads: 'https://cdn.test/' })
  expect(inBrowser).toEqual({
    api: 'https://api.test/v1/',
    web: 'https://web.test/',
    im: 'https://api.test/ws/im',
    rtc: 'https://api.test/ws/call',
    places: 'https://api.test/map/places',
  })
  expect([ipLocationUrl, reverseGeocodeUrl]).toEqual([
    'https://api.test/map/ip',
    'https://api.test/map/regeo',
  ])
})

test('a foreign service is not trusted to charge once unless the build says so', async () => {
  const VITE_API_URL = 'https://api.test/'
  expect((await settingsOf({ VITE_API_URL })).chargesOnce).toBe(false)
  expect((await settingsOf({ VITE_API_URL, VITE_CHARGES_ONCE: 'true' })).chargesOnce).toBe(true)
})

test('messages, calls, uploads and the map may each lie elsewhere', async () => {
  const { urls, inBrowser } = await settingsOf({
    VITE_API_URL: 'https://api.test/',
    VITE_UPLOADS_URL: 'https://uploads.test/',
    VITE_IM_URL: 'https://im.test/socket',
    VITE_RTC_URL: 'https://rtc.test/socket',
    VITE_REVERSE_GEOCODE_URL: 'https://map.test/v3/regeo',
  })
  expect(urls.uploads).toBe('https://uploads.test/')
  expect(inBrowser).toMatchObject({
    im: 'https://im.test/socket',
    rtc: 'https://rtc.test/socket',
    places: 'https://map.test/v3/places',
  })
})
