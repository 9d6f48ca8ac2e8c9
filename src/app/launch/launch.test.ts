// @vitest-environment happy-dom
import 'fake-indexeddb/auto'
import { beforeEach, expect, test, vi } from 'vitest'
import { BrowserBoxes } from '~/platform/browser/boxes/BrowserBoxes'
import { readBrowserSettings } from '~/platform/browser/browserSettings'
import { findPhonePorts } from '~/platform/phone/findPhonePorts'
import { soon } from '~/testing/soon'

beforeEach(() => {
  vi.resetModules()
  vi.stubGlobal('started', false)
  vi.stubGlobal('CanvasRenderingContext2D', class {})
  localStorage.setItem('app.started', 'true')
  document.head.innerHTML = ''
  document.body.innerHTML = '<div id="splash"></div>'
  // Style sheets load at once in these tests.
  vi.spyOn(document.head, 'append').mockImplementation((link) =>
    (link as HTMLLinkElement).onload?.(new Event('load')),
  )
  return () => vi.unstubAllGlobals()
})

test.each([
  ['', 's-anna', '小满'],
  ['2580', 's-anna', ''],
  ['', '', ''],
])('before the app has come: lock "%s", login "%s", in sight "%s"', async (lock, login, seen) => {
  const started = `${lock} ${login}`
  // Each test's code has an address of its own, since a module runs only once.
  const code = `data:text/javascript,globalThis.started="${started}"`
  document.head.innerHTML = `<link id="app-code" href='${code}'>`
  const box = await new BrowserBoxes().open('user_data', { secretKeys: ['launch_picture'] })
  const settings = JSON.stringify(readBrowserSettings())
  await box.put('launch_picture', { code, settings, html: '<button>小满</button>' })
  await box.put('teenager_pw', lock)
  await (login ? box.put('session_id', login) : box.remove('session_id'))
  await import('./launch')
  await soon(() => expect(globalThis).toMatchObject({ started }))
  expect(document.getElementById('splash')?.textContent).toBe(seen)
})

test.each([
  ['within itself', false, { document: { getElementById: () => ({}) } }],
  ['in a foreign page', true, {}],
])('opened %s the app begins: %j', async (_, begins, top) => {
  localStorage.removeItem('app.started')
  document.head.innerHTML = '<link id="app-code" href="data:text/javascript,">'
  document.body.innerHTML += '<div id="root"></div><template id="first-page">同意</template>'
  vi.stubGlobal('top', top)
  await import('./launch')
  expect(localStorage.getItem('app.started')).toBe(begins ? '' : null)
  expect(document.getElementById('root')?.textContent).toBe(begins ? '同意' : '')
})

test('whoever has answered before the code was lost has answered after the page was loaded anew', async () => {
  localStorage.removeItem('app.started')
  document.head.innerHTML = '<link id="app-code" href="data:text/javascript,">'
  const load = async () => {
    vi.resetModules()
    vi.stubGlobal('earlyTap', undefined)
    document.body.innerHTML = `<div id="splash"></div><div id="root"></div>
      <template id="first-page"><p>指引</p><button>同意</button><button>不同意并退出</button></template>`
    await import('./launch')
  }
  await load()
  expect(window.earlyTap).toBeUndefined()
  document.querySelector<HTMLElement>('#root button')?.click()
  document.querySelector<HTMLElement>('#root p')?.click()
  await load()
  expect(window.earlyTap).toBe(document.querySelector('#root button'))
})

test('a phone that sends its port before the app has come is there for it', async () => {
  document.head.innerHTML = '<link id="app-code" href="data:text/javascript,">'
  const send = (name: string, source: unknown = null) =>
    dispatchEvent(Object.assign(new Event('message'), { source, origin: '', ports: [name] }))
  await import('./launch')
  send('early')
  const ports: unknown[] = []
  findPhonePorts(true)?.((port) => ports.push(port))
  send('of a web page', {})
  send('late')
  expect(ports).toEqual(['early', 'late'])
})

test('the styles of the launch picture are fetched again when they were lost, and no others', async () => {
  document.head.innerHTML = '<link rel="stylesheet"><link rel="stylesheet" disabled>'
  const lost = document.querySelector('link')
  const fetchAgain = vi
    .spyOn(HTMLLinkElement.prototype, 'replaceWith')
    .mockImplementation((link) => (link as HTMLLinkElement).onload?.(new Event('load')))
  const { runApp } = await import('./runApp')
  await runApp('data:text/javascript,')
  expect(fetchAgain.mock.contexts).toEqual([lost])
})

test('where the code stays lost the page is loaded anew, but not again and again while its server is there', async () => {
  const code = 'data:text/javascript,throw new Error("lost")'
  const reload = vi.spyOn(location, 'reload').mockReturnValue()
  const navigation = vi.spyOn(performance, 'getEntriesByType')
  let isThere = true
  const ask = vi.fn(async () => new Response(isThere ? '<div id="splash">' : ''))
  vi.stubGlobal('fetch', ask)
  const { runApp } = await import('./runApp')
  navigation.mockReturnValue([{ type: 'navigate' } as never])
  await runApp(code)
  expect(reload).toHaveBeenCalledTimes(1)

  const untilAsked = async (times: number) => {
    ask.mockClear()
    await soon(() => {
      dispatchEvent(new Event('online'))
      expect(ask.mock.calls.length).toBeGreaterThanOrEqual(times)
    })
  }
  navigation.mockReturnValue([{ type: 'reload' } as never])
  const running = runApp(code)
  await untilAsked(2)
  expect(reload).toHaveBeenCalledTimes(1)
  isThere = false
  await untilAsked(2)
  isThere = true
  await untilAsked(1)
  await running
  expect(reload).toHaveBeenCalledTimes(2)
})
