// @vitest-environment happy-dom
import { afterEach, expect, test, vi } from 'vitest'
import { soon } from '~/testing/soon'
import { BrowserLifecycle } from './BrowserLifecycle'
import { BrowserPermissions } from './BrowserPermissions'

afterEach(() => vi.unstubAllGlobals())

test('a consent that the browser does not remember counts while the page lives', async () => {
  vi.stubGlobal('navigator', {
    permissions: { query: async () => ({ state: 'prompt' }) },
    mediaDevices: { getUserMedia: async () => ({ getTracks: () => [] }) },
  })
  const permissions = new BrowserPermissions(new BrowserLifecycle())
  expect(await permissions.status('microphone')).toBe('denied')
  await permissions.request('microphone')
  expect(await permissions.status('microphone')).toBe('granted')
  expect(await permissions.status('camera')).toBe('denied')
})

test('what the user changes in the settings, which do not hide the page, counts as a return to the app', async () => {
  const location = Object.assign(new EventTarget(), { state: 'denied' })
  const query = async ({ name }: { name: string }) => {
    if (name !== 'geolocation') throw new TypeError(name)
    return location
  }
  vi.stubGlobal('navigator', { permissions: { query } })
  const lifecycle = new BrowserLifecycle()
  const permissions = new BrowserPermissions(lifecycle)
  for (let time = 0; time < 2; time++) {
    const read = permissions.openAppSettings()
    await soon(() => document.querySelector<HTMLElement>('dialog button')!.click())
    await read
  }
  const seen: string[] = []
  lifecycle.subscribe((state) => seen.push(state))
  location.dispatchEvent(new Event('change'))
  expect(seen).toEqual(['inactive', 'resumed'])
})
