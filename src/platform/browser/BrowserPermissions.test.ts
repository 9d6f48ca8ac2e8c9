// @vitest-environment happy-dom
import { afterEach, expect, test, vi } from 'vitest'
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
