import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { KeyValueStore } from '~/core/KeyValueStore'
import { installFakePlatform } from '~/platform/fake/FakePlatform'
import { soon } from '~/testing/soon'
import { WebView } from './WebView'
import { foreignHost, showsForeignPage } from './WebViewState'

const OWN = 'http://127.0.0.1:8787'
const BRIDGE = '__mirvaneStandardBridge__'

/** The window of a page from another origin, to which the app can only send messages. */
function strangeWindow() {
  const got: { text: unknown; to: string; port: MessagePort | undefined }[] = []
  const page = {
    got,
    postMessage: (text: unknown, to: string, [port]: MessagePort[] = []) => void got.push({ text, to, port }),
    get origin(): string {
      throw new DOMException('Blocked', 'SecurityError')
    },
  }
  return page
}

let frame: EventTarget & { contentWindow: ReturnType<typeof strangeWindow> }
let view: WebView
let detach: () => void
const onAction = vi.fn()

beforeEach(async () => {
  installFakePlatform({ boxes: { user_data: { session_id: 's-7' } } })
  KeyValueStore.reset()
  await KeyValueStore.instance()
  vi.stubGlobal('window', new EventTarget())
  vi.stubGlobal('document', new EventTarget())
  frame = Object.assign(new EventTarget(), { contentWindow: strangeWindow() })
  view = new WebView(`${OWN}/web/party.html?nav=h`, onAction)
  detach = view.attach(frame as unknown as HTMLIFrameElement)
  vi.clearAllMocks()
})
afterEach(() => {
  detach()
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

const says = (data: unknown, { origin = OWN, source = frame.contentWindow as object } = {}) =>
  void window.dispatchEvent(Object.assign(new Event('message'), { data, origin, source, ports: [] }))

/** Lets the page in the frame ask for the bridge and tell its title. */
async function introduce(title: string) {
  says(BRIDGE)
  const port = frame.contentWindow.got.at(-1)?.port ?? expect.fail('no port')
  port.postMessage({ title, address: `${OWN}/web/${title}.html` })
  await soon(() => expect(view.state.page?.title).toBe(title))
  return port
}

/** Waits until the view has heard that its page leaves, and so waits for the next one. */
const hasLeft = () => soon(() => expect(vi.getTimerCount()).toBe(1))

test.each<[string, () => void]>([
  ['of another origin', () => says(BRIDGE, { origin: 'https://stranger.cn' })],
  ['without an origin', () => says(BRIDGE, { origin: 'null' })],
  ['in a frame of the page', () => says(BRIDGE, { source: strangeWindow() })],
  [
    'that only claims its origin',
    () => says({ origin: OWN, data: BRIDGE }, { origin: 'https://stranger.cn' }),
  ],
  ['that says something else', () => says({ id: 1, handler: 'getSessionId', args: [] })],
])('a page %s gets no port', (_, speak) => {
  speak()
  expect(frame.contentWindow.got).toEqual([])
  expect(view.state).toMatchObject({ phase: 'loading', page: null })
})

test('a page of the service gets its port at its own address, and answers on it', async () => {
  const port = await introduce('party')
  expect(frame.contentWindow.got).toMatchObject([{ text: BRIDGE, to: OWN }])
  const answers: unknown[] = []
  port.onmessage = ({ data }) => void answers.push(data)
  port.postMessage({ id: 1, handler: 'getSessionId' })
  port.postMessage({ id: 2, handler: 'nothing', args: 'x' })
  port.postMessage({ id: 3, handler: 'perFormAppAction', args: [{ action: 'close' }] })
  await soon(() => expect(answers).toHaveLength(3))
  expect(answers).toEqual([
    { id: 1, ok: true, data: 's-7' },
    { id: 2, ok: false, error: 'no handler: nothing' },
    { id: 3, ok: true, data: { ok: true } },
  ])
  expect(onAction).toHaveBeenCalledWith({ action: 'close', param: null })
})

test('a page that follows one of the service does not keep its place, however long it loads', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  const port = await introduce('party')
  port.postMessage({ leaving: true })
  await hasLeft()
  // On a slow line the next page of the service is still fetching what it needs to tell its title.
  vi.advanceTimersByTime(2000)
  expect(view.state.page?.title).toBe('party')
  vi.advanceTimersByTime(2000)
  expect(view.state.page).toBeNull()

  // Some pages leave without telling so.
  const second = await introduce('rules')
  second.close()
  await hasLeft()
  vi.advanceTimersByTime(4000)
  expect(view.state.page).toBeNull()

  const third = await introduce('help')
  third.postMessage({ leaving: true })
  const last = await introduce('invite')
  vi.advanceTimersByTime(10_000)
  expect(view.state.page?.title).toBe('invite')
  last.close()
})

test('a foreign page that follows one of the service without a word is known by its load', async () => {
  let isCut = false
  const left = await introduce('party')
  left.addEventListener('close', () => {
    isCut = true
  })
  vi.useFakeTimers()
  const load = async () => {
    frame.dispatchEvent(new Event('load'))
    await vi.advanceTimersByTimeAsync(600)
  }
  await load()
  expect(view.state.page?.title).toBe('party')
  await load()
  expect([view.state.page, showsForeignPage(view), foreignHost(view)]).toEqual([null, true, ''])

  vi.useRealTimers()
  // The old port is closed; otherwise the page before could still speak for the new one.
  await soon(() => expect(isCut).toBe(true))
  await introduce('rules')
  vi.useFakeTimers()
  await load()
  expect(view.state.page?.title).toBe('rules')
})

test('a foreign page is known by its load also when the page of the service before it had none', async () => {
  const port = await introduce('party')
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  port.postMessage({ leaving: true })
  await hasLeft()
  frame.dispatchEvent(new Event('load'))
  await vi.advanceTimersByTimeAsync(600)
  expect(showsForeignPage(view)).toBe(true)
})

test('whoever goes on soon after a page of the service has come reads no warning while the next one is on its way', async () => {
  const port = await introduce('party')
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  frame.dispatchEvent(new Event('load'))
  await vi.advanceTimersByTimeAsync(2000)
  port.postMessage({ leaving: true })
  await soon(() => expect(vi.getTimerCount()).toBe(2))
  await vi.advanceTimersByTimeAsync(2000)
  expect(showsForeignPage(view)).toBe(false)
  await vi.advanceTimersByTimeAsync(2000)
  expect(showsForeignPage(view)).toBe(true)
})

test.each([
  ['before', [() => says(BRIDGE), () => frame.dispatchEvent(new Event('load'))], false],
  ['after', [() => frame.dispatchEvent(new Event('load')), () => says(BRIDGE)], true],
])(
  'a page of the service that asks for its port %s its load may be slow to tell its title',
  async (_, steps, warns) => {
    vi.stubGlobal('fetch', unread)
    vi.useFakeTimers()
    for (const step of steps) step()
    await vi.advanceTimersByTimeAsync(2000)
    expect(showsForeignPage(view)).toBe(warns)
    await vi.advanceTimersByTimeAsync(2000)
    expect(showsForeignPage(view)).toBe(true)
    vi.useRealTimers()
    frame.contentWindow.got.at(-1)?.port?.postMessage({ title: 'party', address: `${OWN}/web/party.html` })
    await soon(() => expect(view.state.page?.title).toBe('party'))
  },
)

test('of foreign pages only the one that was opened has a name', async () => {
  // The app can't read the answers of a foreign page.
  vi.stubGlobal('fetch', unread)
  const foreign = new WebView('https://bank.example/?to=stranger.example', onAction)
  const leave = foreign.attach(frame as unknown as HTMLIFrameElement)
  expect([showsForeignPage(foreign), foreignHost(foreign)]).toEqual([true, 'bank.example'])
  frame.dispatchEvent(new Event('load'))
  await soon(() => expect(foreign.state.phase).toBe('shown'))
  expect(foreignHost(foreign)).toBe('bank.example')
  frame.dispatchEvent(new Event('load'))
  expect([showsForeignPage(foreign), foreignHost(foreign)]).toEqual([true, ''])
  leave()
})

test('a page that sends messages without end is taken away, also when a page in it does', () => {
  const inner = Object.assign(strangeWindow(), { parent: frame.contentWindow })
  for (let i = 0; i < 500; i++) says(i, { source: strangeWindow() })
  for (let i = 0; i < 500; i++) says(i)
  expect(view.state.phase).toBe('loading')
  for (let i = 0; i < 5000; i++) says(i, { origin: 'https://stranger.cn', source: inner })
  expect(view.state).toMatchObject({ phase: 'stopped', page: null })
  view.retry()
  expect(view.state.phase).toBe('loading')
})

const unread = async (_: unknown, { mode }: RequestInit) => {
  if (mode === 'cors') throw new TypeError('Failed to fetch')
  return { status: 0 }
}
test.each([
  ['without the bridge is shown', async () => ({ status: 200 }), 'shown'],
  ['that nobody may ask for by itself is shown', async () => ({ status: 405 }), 'shown'],
  ['that the app may not read is shown', unread, 'shown'],
  ['that the service does not have can be tried again', async () => ({ status: 404 }), 'failed'],
  ['that cannot be had can be tried again', async () => Promise.reject(new TypeError()), 'failed'],
])('a page %s', async (_, answer, phase) => {
  vi.stubGlobal('fetch', answer)
  frame.dispatchEvent(new Event('load'))
  await soon(() => expect(view.state).toMatchObject({ phase, page: null }))
  view.retry()
  expect(view.state).toMatchObject({ phase: 'loading', attempt: 1 })
})

test('an address that the browser refuses in a frame can be opened outside, and the page below stays', async () => {
  vi.useFakeTimers()
  const above = new WebView('http://stranger.cn/shop', onAction)
  const leave = above.attach(frame as unknown as HTMLIFrameElement)
  const refuse = (blockedURI: string) =>
    document.dispatchEvent(
      Object.assign(new Event('securitypolicyviolation'), { effectiveDirective: 'frame-src', blockedURI }),
    )
  // The browser's own page loads just before the refusal, or after it, on a slow phone half a second later.
  const load = () => void frame.dispatchEvent(new Event('load'))
  const halfSecond = () => vi.advanceTimersByTimeAsync(500)
  for (const steps of [
    [load, refuse],
    [refuse, halfSecond, load],
  ]) {
    for (const step of steps) await step('http://stranger.cn')
    await vi.advanceTimersByTimeAsync(1000)
    expect(above.state).toMatchObject({ phase: 'blocked', address: 'http://stranger.cn/shop' })
  }
  expect(view.state.phase).not.toBe('blocked')
  leave()
  refuse('http://stranger.cn')
  expect(view.state).toMatchObject({ phase: 'blocked', address: 'http://stranger.cn' })
  expect(new WebView('javascript:alert(1)', onAction).state.phase).toBe('blocked')
})
