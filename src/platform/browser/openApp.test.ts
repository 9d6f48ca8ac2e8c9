import { beforeEach, expect, test, vi } from 'vitest'
import { soon } from '~/testing/soon'
import type { BrowserLifecycle } from './BrowserLifecycle'
import { openApps } from './openApp'

const SERVICE = 'http://service.test'
const page = { postMessage: vi.fn() }
const frame = { contentWindow: page, src: '', style: {} }
const dialog = { showModal: vi.fn(), append() {}, remove() {}, style: {} }
let messages: EventTarget

beforeEach(() => {
  frame.src = ''
  vi.clearAllMocks()
  messages = new EventTarget()
  vi.stubGlobal('addEventListener', messages.addEventListener.bind(messages))
  vi.stubGlobal('removeEventListener', messages.removeEventListener.bind(messages))
  vi.stubGlobal('matchMedia', () => ({ matches: false }))
  vi.stubGlobal('document', {
    createElement: (name: string) => (name === 'iframe' ? frame : dialog),
    body: { append() {} },
  })
  vi.stubGlobal('fetch', async () => Response.json({ phone: '138****0001' }))
})

const open = () => {
  const lifecycle = { leaveFor: () => () => {} } as unknown as BrowserLifecycle
  return openApps(lifecycle, `${SERVICE}/web/`)({ name: '微信', page: 'wechat.html' }, { ask: 'open' })
}

test('without the local service no frame opens', async () => {
  vi.stubGlobal('fetch', async () => new Response('<!doctype html>'))
  expect(await open()).toBeNull()
  expect(dialog.showModal).not.toHaveBeenCalled()
})

test('only the page of the service itself hears what the app asks, at its own address', async () => {
  const opened = open()
  await soon(() => expect(dialog.showModal).toHaveBeenCalled())
  expect(frame.src).toBe(`${SERVICE}/web/wechat.html`)
  const says = (source: object, origin: string) =>
    messages.dispatchEvent(Object.assign(new Event('message'), { data: 'ready', source, origin }))

  says(page, 'http://app.test')
  says(page, `${SERVICE}.stranger.cn`)
  says({}, SERVICE)
  await new Promise((resolve) => setTimeout(resolve))
  expect(page.postMessage).not.toHaveBeenCalled()

  says(page, SERVICE)
  expect(await opened).not.toBeNull()
  expect(page.postMessage).toHaveBeenCalledExactlyOnceWith({ ask: 'open' }, SERVICE, [expect.anything()])
})
