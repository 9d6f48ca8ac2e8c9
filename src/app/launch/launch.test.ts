// @vitest-environment happy-dom
import 'fake-indexeddb/auto'
import { beforeEach, expect, test, vi } from 'vitest'
import { BrowserBoxes } from '~/platform/browser/boxes/BrowserBoxes'
import { readBrowserSettings } from '~/platform/browser/browserSettings'
import { soon } from '~/testing/soon'

beforeEach(() => {
  vi.resetModules()
  vi.stubGlobal('started', false)
  localStorage.setItem('app.started', 'true')
  document.body.innerHTML = '<div id="splash"></div>'
  // Style sheets are there at once.
  vi.spyOn(document.head, 'append').mockImplementation((link) =>
    (link as HTMLLinkElement).onload?.(new Event('load')),
  )
  return () => vi.unstubAllGlobals()
})

test.each([
  ['', '小满'],
  ['2580', ''],
])('before the app has come, a user whose lock is "%s" sees "%s"', async (lock, seen) => {
  // Each has an address of its own: a module runs once.
  const code = `data:text/javascript,globalThis.started="${lock || 'open'}"`
  document.head.innerHTML = `<link id="app-code" href='${code}'>`
  const box = await new BrowserBoxes().open('user_data', { secretKeys: ['launch_picture'] })
  const settings = JSON.stringify(readBrowserSettings())
  await box.put('launch_picture', { code, settings, html: '<button>小满</button>' })
  await box.put('teenager_pw', lock)
  await import('./launch')
  await soon(() => expect(globalThis).toMatchObject({ started: lock || 'open' }))
  expect(document.getElementById('splash')?.textContent).toBe(seen)
})
