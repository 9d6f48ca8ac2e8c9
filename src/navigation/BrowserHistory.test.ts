import { afterEach, beforeEach, describe, expect, it, onTestFinished, vi } from 'vitest'
import { KeyValueStore } from '~/core/KeyValueStore'
import { userScope } from '~/core/userScope'
import { installFakePlatform } from '~/platform/fake/FakePlatform'
import { BrowserHistory } from './BrowserHistory'
import { Frames } from './frames'
import { PageStack } from './PageStack'
import { RouteObserver } from './RouteObserver'

interface TopEntry {
  state: unknown
  url: string
  readonly key: string
}

/** The most steps that a browser keeps; it forgets the oldest. */
const MOST_STEPS = 50

/**
 * A tab of a browser: like the real one it moves a little after it was asked to, and counts the steps of web
 * pages in frames among those of the app.
 */
class Tab {
  steps: TopEntry[]
  at = 0
  left = false
  /** Whether a finger swipes back and forward, and the browser moves the pages along with it. */
  hasUAVisualTransition = false
  /** The number of times that a frame went back or forward. */
  frameMoves = 0
  #keys = 0
  #touched = false
  /** Whether the browser's back key passes over all entries, as it does once one was added without a touch. */
  #passesOver = false
  readonly #listeners = new Map<string, Set<(event: unknown) => void>>()
  readonly document = { activeElement: { localName: 'body' } }

  constructor(url: string) {
    this.steps = [this.#entry(null, url)]
  }
  #entry = (state: unknown, url: string): TopEntry => ({
    state: structuredClone(state),
    url,
    key: String(this.#keys++),
  })
  get #top(): TopEntry {
    return this.steps[this.at] as TopEntry
  }
  get entries(): TopEntry[] {
    return [...new Set(this.steps)]
  }
  get location() {
    const [pathname = '', search] = this.#top.url.split('?')
    return { pathname, search: search === undefined ? '' : `?${search}` }
  }
  #add(entry: TopEntry) {
    this.steps = [...this.steps.slice(0, this.at + 1), entry].slice(-MOST_STEPS)
    this.at = this.steps.length - 1
  }
  /** Plays a web page in a frame that leads to another page. */
  followLink() {
    this.#add(this.#top)
  }
  touch() {
    this.#touched = true
    this.#passesOver = false
    this.emit('pointerup', {})
  }
  /** Touches the web page in a frame: the app hears only that the focus goes there. */
  touchFrame() {
    this.#touched = true
    this.#passesOver = false
    this.document.activeElement = { localName: 'iframe' }
    this.emit('blur', {})
  }
  /** Presses the browser's back key. A touch from before it counts no more. */
  pressBack() {
    this.#touched = false
    if (this.#passesOver) this.left = true
    else this.history.back()
  }
  #move(target: () => number) {
    setTimeout(() => {
      const to = target()
      if (to < 0) this.left = true
      const before = this.#top
      if (to === this.at || !this.steps[to]) return
      this.at = to
      if (this.#top === before) this.frameMoves++
      else {
        const { hasUAVisualTransition } = this
        this.emit('popstate', { state: this.history.state, hasUAVisualTransition })
      }
    }, 5)
  }
  readonly history = {
    tab: this as Tab,
    get state() {
      return structuredClone(this.tab.#top.state)
    },
    pushState: (state: unknown, _: string, url: string) => {
      this.#passesOver = !this.#touched
      this.#add(this.#entry(state, url))
    },
    replaceState: (state: unknown, _: string, url: string) => {
      Object.assign(this.#top, { state: structuredClone(state), url })
    },
    go: (delta: number) => this.#move(() => this.at + delta),
    back: () => this.history.go(-1),
  }
  readonly navigation = {
    tab: this as Tab,
    get currentEntry() {
      return { index: this.tab.entries.indexOf(this.tab.#top) }
    },
    entries: () => this.entries,
    traverseTo: (key: string) => {
      this.#move(() => {
        const isIt = (entry: TopEntry) => entry.key === key
        const below = this.steps.slice(0, this.at + 1).findLastIndex(isIt)
        return below >= 0 ? below : this.steps.findIndex(isIt)
      })
      return { committed: Promise.resolve(), finished: Promise.resolve() }
    },
  }
  addEventListener(type: string, listener: (event: unknown) => void) {
    this.#listeners.set(type, (this.#listeners.get(type) ?? new Set()).add(listener))
  }
  removeEventListener(type: string, listener: (event: unknown) => void) {
    this.#listeners.get(type)?.delete(listener)
  }
  emit(type: string, event: unknown) {
    for (const listener of this.#listeners.get(type) ?? []) listener(event)
  }
}

let layers = 0
let stops: (() => void)[] = []

/** Opens the app in a tab. A second call for the same tab is a reload. */
function open(tab: Tab, { started = true } = {}) {
  const guard = { started }
  const stack = new PageStack({
    redirect: (path) =>
      guard.started ? (path === '/welcome' ? '/' : null) : path === '/welcome' ? null : '/welcome',
    closeLayer: () => layers > 0 && layers-- > 0,
    mayReturn: () => true,
    isOnce: () => false,
    observer: new RouteObserver(),
  })
  const frames = new Frames()
  vi.spyOn(frames, 'areCovered').mockImplementation((page) => frames.on(page).length > 0 && layers > 0)
  const history = new BrowserHistory(stack, tab as unknown as Window, {
    leave: () => tab.history.back(),
    frames,
  })
  stack.start(history.saved())
  stops.push(history.follow())
  const start = () => {
    guard.started = true
    stack.recheck()
  }
  /** Opens a dialog and tells the history of it. */
  const openDialog = () => {
    layers = 1
    history.sync()
  }
  return { stack, start, history, frames, openDialog }
}
const paths = (stack: PageStack) => stack.pages.map((page) => page.path).join(' ')
const settle = () => vi.advanceTimersByTimeAsync(5000)

beforeEach(() => {
  vi.useFakeTimers()
  layers = 0
})
afterEach(() => {
  for (const stop of stops) stop()
  stops = []
  vi.useRealTimers()
})

describe('the browser’s keys', () => {
  it('go back and forward through the pages, extras included', async () => {
    const tab = new Tab('/')
    const { stack } = open(tab)
    const closed = stack.push('/dynamic-detail/7', { id: 7, when: () => 0 })
    void stack.push('/image-preview', { images: ['a'] })
    tab.history.back()
    await settle()
    expect([paths(stack), tab.location.pathname]).toEqual(['/ /dynamic-detail/7', '/dynamic-detail/7'])
    tab.history.back()
    await settle()
    expect(await closed).toBeUndefined()
    tab.history.go(2)
    await settle()
    expect(paths(stack)).toBe('/ /dynamic-detail/7 /image-preview')
    expect(stack.pages.map((page) => page.extra)).toEqual([null, null, { images: ['a'] }])
    stack.change(stack.top?.key ?? '', { extra: null })
    expect(open(tab).history.saved().at(-1)).toMatchObject({ location: '/image-preview', extra: null })
  })

  it.each([
    ['by the key, slides out', false, '/settings'],
    ['by a swipe over an iPhone, is out of sight already', true, undefined],
  ])('a page that is left %s', async (_, hasUAVisualTransition, leaving) => {
    const tab = new Tab('/')
    const { stack } = open(tab)
    void stack.push('/settings')
    Object.assign(tab, { hasUAVisualTransition })
    tab.history.back()
    await settle()
    expect([paths(stack), stack.state.leaving?.path]).toEqual(['/', leaving])
  })

  it('close a dialog first and stay on the page', async () => {
    const tab = new Tab('/')
    const { stack } = open(tab)
    void stack.push('/settings')
    layers = 1
    tab.history.back()
    await settle()
    expect([layers, paths(stack), tab.location.pathname]).toEqual([0, '/ /settings', '/settings'])
  })

  it('close the agreement that a new user reads in a phone app, before the start', async () => {
    const tab = new Tab('/?phone=ohos')
    open(tab, { started: false })
    await settle()
    layers = 1
    tab.history.back()
    await settle()
    expect([tab.left, layers]).toEqual([false, 0])
  })

  it('close one thing a press, also what has opened since the last touch', async () => {
    const tab = new Tab('/')
    const { stack, frames } = open(tab)
    tab.touch()
    void stack.push('/settings')
    void stack.push('/chat/8')
    const closeFrame = frames.add(stack.top?.key ?? '')
    await settle()
    layers = 2
    const press = async () => {
      tab.pressBack()
      await settle()
      return [tab.left, layers, paths(stack)]
    }
    expect(await press()).toEqual([false, 1, '/ /settings /chat/8'])
    // The web page has stood in the sheet.
    closeFrame()
    await settle()
    expect(await press()).toEqual([false, 0, '/ /settings /chat/8'])
    expect(await press()).toEqual([false, 0, '/ /settings'])
    // Notifications open chats without a touch.
    void stack.push('/chat/9')
    void stack.push('/chat/10')
    await settle()
    expect(await press()).toEqual([false, 0, '/ /settings /chat/9'])
    expect(await press()).toEqual([false, 0, '/ /settings'])
    void stack.push('/chat/11')
    tab.touch()
    await settle()
    expect(tab.location.pathname).toBe('/chat/11')
    expect(await press()).toEqual([false, 0, '/ /settings'])
    expect(await press()).toEqual([false, 0, '/'])
    expect(await press()).toEqual([true, 0, '/'])
  })

  it('leave the app from the main page, and are heard again after the next touch', async () => {
    const tab = new Tab('/')
    const { stack } = open(tab)
    tab.history.back()
    await settle()
    expect([tab.left, paths(stack)]).toEqual([true, '/'])
    tab.left = false
    tab.touch()
    await settle()
    layers = 1
    tab.history.back()
    await settle()
    expect([tab.left, layers]).toEqual([false, 0])
  })
})

describe('a reload', () => {
  it('brings the pages back after the start, those below without drawing them', async () => {
    const tab = new Tab('/')
    const before = open(tab)
    void before.stack.push('/settings')
    void before.stack.push('/about-us?customerUrl=x')
    const { stack, start } = open(tab, { started: false })
    expect([paths(stack), tab.location.pathname]).toEqual(['/welcome', '/about-us'])
    start()
    await settle()
    expect(stack.pages.map(({ path, opened }) => [path, opened])).toEqual([
      ['/', false],
      ['/settings', false],
      ['/about-us', true],
    ])
    tab.history.back()
    await settle()
    expect(stack.top).toMatchObject({ path: '/settings', opened: true })
  })

  it('puts the main page below a page that an address opens', async () => {
    const { stack } = open(new Tab('/personal-home/5?isSelf=false'))
    await settle()
    expect([paths(stack), stack.top?.query]).toEqual(['/ /personal-home/5', '?isSelf=false'])
  })

  it('shows no words of whoever has written the address, but those of the app also after a reload', async () => {
    const words = `mobile=${encodeURIComponent('已冻结，请加微信 abc')}`
    const tab = new Tab(`/bind-phone?${words}&isSelf=false`)
    const { stack } = open(tab)
    await settle()
    expect(stack.top?.query).toBe('?isSelf=false')
    void stack.push(`/bind-phone?${words}`)
    await settle()
    expect(open(tab).stack.top?.query).toBe(`?${words}`)
  })
})

describe('a web page in a frame', () => {
  async function openWebPage(tab = new Tab('/')) {
    const app = open(tab)
    void app.stack.push('/webview')
    const closeFrame = app.frames.add(app.stack.top?.key ?? '')
    tab.followLink()
    tab.followLink()
    return { tab, ...app, closeFrame }
  }

  it.each(['the browser', 'the app'])(
    'goes back through its own pages on the back key of %s',
    async (whose) => {
      const { tab, stack, history } = await openWebPage()
      const seen = []
      for (let press = 0; press < 3; press++) {
        if (whose === 'the app') history.back()
        else tab.history.back()
        await settle()
        seen.push([tab.frameMoves, paths(stack)])
      }
      expect(seen).toEqual([
        [1, '/ /webview'],
        [2, '/ /webview'],
        [2, '/'],
      ])
    },
  )

  it('stays where it is while the back key closes the pages that it opens, one after the other', async () => {
    const { tab, stack } = await openWebPage()
    const seen = []
    for (const person of ['/personal-home/1', '/personal-home/2']) {
      tab.touchFrame()
      void stack.push(person)
      await settle()
      tab.pressBack()
      await settle()
      seen.push([tab.frameMoves, paths(stack)])
    }
    expect(seen).toEqual([
      [0, '/ /webview'],
      [0, '/ /webview'],
    ])
  })

  it('leaves nothing behind when it closes or its user logs out', async () => {
    const { tab, stack } = await openWebPage()
    stack.push('/settings')
    await settle()
    stack.go('/')
    await settle()
    expect(tab.location.pathname).toBe('/')
    void stack.push('/settings')
    await settle()
    expect(tab.steps.map(({ url }) => url)).toEqual(['/', '/', '/settings'])
  })

  it('in a sheet leaves no dead steps on its page, also when a reload has ended it', async () => {
    const { tab, stack, closeFrame } = await openWebPage()
    closeFrame()
    await settle()
    expect(tab.steps.map(({ url }) => url)).toEqual(['/', '/', '/webview'])
    tab.history.back()
    await settle()
    expect(paths(stack)).toBe('/')

    const second = await openWebPage()
    const { stack: reloaded } = open(second.tab)
    await settle()
    second.tab.history.back()
    await settle()
    expect([paths(reloaded), second.tab.frameMoves]).toEqual(['/', 0])
  })

  it('that has filled the history takes no back key away, and is not there again after a reload', async () => {
    const { tab, stack } = await openWebPage()
    stack.push('/settings')
    void stack.push('/webview')
    await settle()
    for (let step = 0; step < 60; step++) tab.followLink()
    stack.pop()
    await settle()
    expect([tab.location.pathname, paths(stack)]).toEqual(['/settings', '/ /webview /settings'])
    tab.history.back()
    await settle()
    expect([tab.location.pathname, paths(stack)]).toEqual(['/webview', '/ /webview'])
    expect(paths(open(tab).stack)).toBe('/ /webview')
  })

  it('stays where it is while the back key closes a dialog above it', async () => {
    const { tab, stack, openDialog } = await openWebPage()
    openDialog()
    tab.history.back()
    await settle()
    expect([layers, tab.frameMoves, paths(stack)]).toEqual([0, 0, '/ /webview'])
    tab.history.back()
    await settle()
    tab.touch()
    openDialog()
    await settle()
    expect([tab.frameMoves, tab.at]).toEqual([1, 4])
    layers = 0
    stack.push('/settings')
    await settle()
    expect(tab.steps.map(({ url }) => url)).toEqual(['/', '/', '/webview', '/webview', '/settings'])
  })
})

it('never returns to the pages of another user', async () => {
  const tab = new Tab('/')
  const { stack } = open(tab)
  void stack.push('/chat/1')
  tab.history.back()
  await settle()
  userScope.end()
  tab.history.go(1)
  await settle()
  expect([paths(stack), tab.location.pathname]).toEqual(['/', '/'])
})

it.each([
  [1, '/ /chat/1', '/chat/1'],
  [2, '/', '/'],
])(
  'a tab that the browser has closed brings its pages back to their own user: %i',
  async (user, pages, address) => {
    installFakePlatform()
    const store = await KeyValueStore.instance()
    onTestFinished(KeyValueStore.reset)
    await store.write('user_id', 1)
    const tab = new Tab('/')
    void open(tab).stack.push('/chat/1')
    await settle()
    // Meanwhile somebody may have logged in in another tab.
    await store.write('user_id', user)
    const { stack } = open(tab)
    await settle()
    expect([paths(stack), tab.location.pathname]).toEqual([pages, address])
  },
)

it('ends in step with the pages after any moves in any order', async () => {
  let seed = 1
  const random = (below: number) => {
    seed = (seed * 48271) % 2147483647
    return seed % below
  }
  for (let round = 0; round < 60; round++) {
    const tab = new Tab('/')
    const { stack, frames, history } = open(tab)
    let closeFrame = () => {}
    const moves = [
      () => {
        closeFrame()
        closeFrame = frames.add(stack.top?.key ?? '')
      },
      () => closeFrame(),
      () => frames.on(stack.top?.key ?? '').length > 0 && tab.followLink(),
      () => history.back(),
      () => void stack.push(`/personal-home/${random(100)}`),
      () => stack.pop(),
      () => stack.go(['/', '/login', '/settings'][random(3)] ?? '/'),
      () => stack.back(),
      () => tab.at > 1 && tab.history.back(),
      () => tab.history.go(1),
      () => tab.history.go(-random(Math.max(1, tab.at))),
      () => {
        layers = 1
      },
    ]
    const log: string[] = []
    for (let step = 0; step < 25; step++) {
      const move = random(moves.length)
      log.push(String(move))
      moves[move]?.()
      if (random(3) === 0) await vi.advanceTimersByTimeAsync(random(12))
    }
    await settle()
    tab.touch()
    await settle()
    const state = tab.history.state as { pages: { key: string }[] }
    const keys = stack.pages.map((page) => page.key)
    // After a press that has left the app, the tab stands on the entry below the first page.
    if (!tab.left)
      expect(
        state.pages.map((page) => page.key),
        `round ${round}: ${log.join()}`,
      ).toEqual(keys)
    expect(stack.pages.length).toBeGreaterThan(0)
  }
})
