import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { userScope } from '~/core/userScope'
import { BrowserHistory } from './BrowserHistory'
import { PageStack } from './PageStack'
import { RouteObserver } from './RouteObserver'

/** A tab of a browser: like the real one it moves a little after it was asked to. */
class Tab {
  entries: { state: unknown; url: string }[]
  at = 0
  left = false
  readonly #listeners = new Map<string, Set<(event: unknown) => void>>()

  constructor(url: string) {
    this.entries = [{ state: null, url }]
  }
  get location() {
    const [pathname = '', search] = (this.entries[this.at]?.url ?? '').split('?')
    return { pathname, search: search === undefined ? '' : `?${search}` }
  }
  readonly history = {
    tab: this as Tab,
    get state() {
      return structuredClone(this.tab.entries[this.tab.at]?.state)
    },
    pushState: (state: unknown, _: string, url: string) => {
      this.entries = [...this.entries.slice(0, this.at + 1), { state: structuredClone(state), url }]
      this.at++
    },
    replaceState: (state: unknown, _: string, url: string) => {
      this.entries[this.at] = { state: structuredClone(state), url }
    },
    go: (delta: number) => {
      setTimeout(() => {
        const to = this.at + delta
        if (to < 0) this.left = true
        if (to < 0 || to >= this.entries.length) return
        this.at = to
        this.emit('popstate', { state: this.history.state })
      }, 5)
    },
    back: () => this.history.go(-1),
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

/** Opens the app in a tab; again for the same tab is a reload. */
function open(tab: Tab, { started = true } = {}) {
  const guard = { started }
  const stack = new PageStack({
    redirect: (path) =>
      guard.started ? (path === '/welcome' ? '/' : null) : path === '/welcome' ? null : '/welcome',
    closeLayer: () => layers > 0 && layers-- > 0,
    mayReturn: () => true,
    observer: new RouteObserver(),
  })
  const history = new BrowserHistory(stack, tab as unknown as Window, () => tab.history.back())
  stack.start(history.saved())
  stops.push(history.follow())
  const start = () => {
    guard.started = true
    stack.recheck()
  }
  return { stack, start }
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
    stack.push('/image-preview', { images: ['a'] })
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
  })

  it('close a dialog first and stay on the page', async () => {
    const tab = new Tab('/')
    const { stack } = open(tab)
    stack.push('/settings')
    layers = 1
    tab.history.back()
    await settle()
    expect([layers, paths(stack), tab.location.pathname]).toEqual([0, '/ /settings', '/settings'])
  })

  it('leave the app from the main page, and are heard again after the next touch', async () => {
    const tab = new Tab('/')
    const { stack } = open(tab)
    tab.history.back()
    await settle()
    expect([tab.left, paths(stack)]).toEqual([true, '/'])
    tab.left = false
    tab.emit('pointerdown', {})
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
    before.stack.push('/settings')
    before.stack.push('/about-us?customerUrl=x')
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
    const { stack } = open(new Tab('/personal-home/5?from=link'))
    await settle()
    expect([paths(stack), stack.top?.query]).toEqual(['/ /personal-home/5', '?from=link'])
  })
})

it('never returns to the pages of another user', async () => {
  const tab = new Tab('/')
  const { stack } = open(tab)
  stack.push('/chat/1')
  tab.history.back()
  await settle()
  userScope.end()
  tab.history.go(1)
  await settle()
  expect([paths(stack), tab.location.pathname]).toEqual(['/', '/'])
})

it('ends in step with the pages after any moves in any order', async () => {
  let seed = 1
  const random = (below: number) => {
    seed = (seed * 48271) % 2147483647
    return seed % below
  }
  for (let round = 0; round < 60; round++) {
    const tab = new Tab('/')
    const { stack } = open(tab)
    const moves = [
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
    const state = tab.history.state as { pages: { key: string }[] }
    const keys = stack.pages.map((page) => page.key)
    // A press that has left the app stands on the entry below the first page.
    if (!tab.left)
      expect(
        state.pages.map((page) => page.key),
        `round ${round}: ${log.join()}`,
      ).toEqual(keys)
    expect(stack.pages.length).toBeGreaterThan(0)
  }
})
