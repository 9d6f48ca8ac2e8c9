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

test('a missing camera counts as allowed, since nobody has refused it', async () => {
  const getUserMedia = async ({ video }: MediaStreamConstraints) => {
    if (video) throw new DOMException('', 'NotFoundError')
    return { getTracks: () => [] }
  }
  vi.stubGlobal('navigator', {
    permissions: { query: async () => ({ state: 'prompt' }) },
    mediaDevices: { getUserMedia },
  })
  const permissions = new BrowserPermissions(new BrowserLifecycle())
  expect(await permissions.request('microphone', 'camera')).toEqual({
    microphone: 'granted',
    camera: 'granted',
  })
})

test.each([
  { does: 'asks for it', state: 'prompt', agrees: true, asks: 1, tells: false, after: 'granted' },
  { does: 'asks without its name', state: '', agrees: true, asks: 1, tells: false, after: 'granted' },
  { does: 'may refuse unasked', state: 'prompt', agrees: false, asks: 1, tells: true, after: 'denied' },
  { does: 'asks only once', state: 'denied', agrees: true, asks: 0, tells: true, after: 'permanentlyDenied' },
  { does: 'cannot take it back', state: 'granted', agrees: true, asks: 0, tells: true, after: 'granted' },
])('a browser whose camera the user wants to allow $does', async ({ state, agrees, asks, tells, after }) => {
  const getUserMedia = vi.fn(async () => {
    if (!agrees) throw new DOMException('', 'NotAllowedError')
    return { getTracks: () => [] }
  })
  const query = async ({ name }: { name: string }) => {
    if (!state) throw new TypeError(name)
    return Object.assign(new EventTarget(), { state })
  }
  vi.stubGlobal('navigator', { permissions: { query }, mediaDevices: { getUserMedia } })
  const lifecycle = new BrowserLifecycle()
  const permissions = new BrowserPermissions(lifecycle)
  const seen: unknown[] = []
  lifecycle.subscribe((now) => now === 'resumed' && seen.push(permissions.status('camera')))
  const done = permissions.openAppSettings('camera')
  if (tells) await soon(() => document.querySelector<HTMLElement>('dialog button')!.click())
  expect(await done).toBe(true)
  expect([getUserMedia.mock.calls.length, await seen.at(-1)]).toEqual([asks, after])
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
