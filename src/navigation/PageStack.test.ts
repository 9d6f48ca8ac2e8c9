import { beforeEach, describe, expect, it } from 'vitest'
import { PageStack } from './PageStack'
import { RouteObserver } from './RouteObserver'

let redirects: Record<string, string>
let layers: number
let stack: PageStack
const observer = new RouteObserver()
const paths = () => stack.pages.map((page) => page.path).join(' ')

beforeEach(() => {
  redirects = {}
  layers = 0
  stack = new PageStack({
    redirect: (path) => redirects[path] ?? null,
    closeLayer: () => layers > 0 && layers-- > 0,
    mayReturn: (path) => path !== '/phone-call',
    isOnce: (path) => path.startsWith('/chat/'),
    observer,
  })
  stack.start()
})

describe('results', () => {
  it('gives what the page was closed with, and nothing when the user went back', async () => {
    const chosen = stack.push('/tag-manager')
    stack.pop(['a'])
    expect(await chosen).toEqual(['a'])
    const left = stack.push('/tag-manager')
    stack.back()
    expect(await left).toBeUndefined()
  })

  it('closes a covered page alone, with its own result', async () => {
    const lower = stack.push('/recharge')
    const { key, signal } = stack.top ?? expect.fail()
    const upper = stack.push('/webview')
    stack.close(key, true)
    expect(await lower).toBe(true)
    expect(signal.aborted).toBe(true)
    expect(paths()).toBe('/ /webview')
    stack.close(key, false)
    stack.pop('paid')
    expect(await upper).toBe('paid')
  })

  it('can go back to a page that is open, over all that lies above', async () => {
    void stack.push('/chat/1')
    const { key } = stack.top ?? expect.fail()
    const above = [stack.push('/personal-home/1'), stack.push('/webview')]
    expect([stack.returnTo('/chat/2'), stack.returnTo('/chat/1')]).toEqual([false, true])
    expect(await Promise.all(above)).toEqual([undefined, undefined])
    expect([paths(), stack.top?.key]).toEqual(['/ /chat/1', key])
  })

  it('puts a page in the place of the one on top, whose work ends', async () => {
    void stack.push('/settings')
    const replaced = stack.push('/chat/1')
    const { signal } = stack.top ?? expect.fail()
    stack.replaceTop('/chat/2?nickname=a')
    expect([await replaced, signal.aborted, stack.top?.slides]).toEqual([undefined, true, false])
    expect([paths(), stack.top?.query]).toEqual(['/ /settings /chat/2', '?nickname=a'])
  })

  it('opens what may be open only once above the pages that lay over it, and closes it below', async () => {
    const lower = stack.push('/chat/1')
    const { signal } = stack.top ?? expect.fail()
    void stack.push('/report-submit/1')
    void stack.push('/chat/1?nickname=a')
    expect([await lower, signal.aborted, paths()]).toEqual([undefined, true, '/ /report-submit/1 /chat/1'])
    const { key } = stack.top ?? expect.fail()
    void stack.push('/chat/1')
    expect(stack.top?.key).toBe(key)
    void stack.push('/chat/1', { quoteInfo: {} })
    expect([paths(), stack.top?.extra]).toEqual(['/ /report-submit/1 /chat/1', { quoteInfo: {} }])
    void stack.push('/chat/2')
    stack.replaceTop('/chat/1')
    expect(paths()).toBe('/ /report-submit/1 /chat/1')
  })

  it('ends every page that a "go" replaces, also one opened in the same turn', async () => {
    const results = [stack.push('/settings'), stack.push('/about-us')]
    const signals = stack.pages.slice(1).map((page) => page.signal)
    stack.go('/login')
    expect(await Promise.all(results)).toEqual([undefined, undefined])
    expect(signals.every((signal) => signal.aborted)).toBe(true)
    expect(paths()).toBe('/login')
  })
})

describe('the back key', () => {
  it('closes a layer first, then asks the page, then closes it, and never the last one', () => {
    void stack.push('/chat/1')
    let panelOpen = true
    const stop = stack.onBack(stack.top?.key ?? '', () => {
      const wasOpen = panelOpen
      panelOpen = false
      return wasOpen
    })
    layers = 1
    expect([stack.back(), layers, panelOpen]).toEqual(['handled', 0, true])
    expect([stack.back(), panelOpen, paths()]).toEqual(['handled', false, '/ /chat/1'])
    expect([stack.back(), paths()]).toEqual(['closed', '/'])
    expect([stack.back(), paths()]).toEqual(['nothing left', '/'])
    stop()
  })

  it('leads from a page without anything below to the main page', () => {
    stack.go('/personal-home/3')
    expect([stack.back(), paths()]).toEqual(['closed', '/'])
    redirects = { '/': '/login' }
    stack.go('/')
    expect([stack.back(), paths()]).toEqual(['nothing left', '/login'])
  })
})

it('tells a page when it is covered and shown again', () => {
  const heard: string[] = []
  const events = ['didPush', 'didPushNext', 'didPopNext', 'didPop'] as const
  const subscriber = Object.fromEntries(events.map((event) => [event, () => heard.push(event)]))
  void stack.push('/my-dynamic')
  observer.subscribe(stack.top ?? expect.fail(), subscriber)
  void stack.push('/dynamic-detail/1')
  void stack.push('/image-preview')
  stack.pop()
  expect(heard).toEqual(['didPush', 'didPushNext'])
  stack.pop()
  stack.pop()
  expect(heard).toEqual(['didPush', 'didPushNext', 'didPopNext', 'didPop'])
})

describe('the guard', () => {
  it('replaces the stack where it leads elsewhere, and opens a switched-off feature on top', async () => {
    redirects = { '/recharge': '/feature-unavailable?feature=x', '/settings': '/login' }
    void stack.push('/recharge', { secret: 1 })
    expect([paths(), stack.top?.query, stack.top?.extra]).toEqual([
      '/ /feature-unavailable',
      '?feature=x',
      null,
    ])
    expect(await stack.push('/settings')).toBeUndefined()
    expect(paths()).toBe('/login')
  })

  it('looks again at all pages: a covered one that may not stay closes, and the one on top is left', () => {
    void stack.push('/settings')
    void stack.push('/webview')
    redirects = { '/': '/login', '/settings': '/login' }
    stack.recheck()
    expect(paths()).toBe('/webview')
    stack.pop()
    expect(paths()).toBe('/login')
  })

  it('ends when it sends a page round in a circle', () => {
    redirects = { '/a': '/b', '/b': '/a' }
    void stack.push('/a')
    expect(stack.pages).toHaveLength(1)
  })
})

describe('the main page', () => {
  it('exists once and stays alive', () => {
    const main = stack.top
    void stack.push('/settings')
    void stack.push('/?tabKey=message')
    expect(stack.pages).toHaveLength(1)
    expect(stack.top).toMatchObject({ key: main?.key, query: '?tabKey=message' })
    stack.go('/')
    expect(stack.top).toMatchObject({ key: main?.key, query: '' })
    expect(main?.signal.aborted).toBe(false)
  })
})

it('brings the pages of before a reload back when the start has ended, but no call', () => {
  redirects = { '/': '/welcome', '/settings': '/welcome' }
  const fresh = new PageStack({
    redirect: (path) => redirects[path] ?? null,
    closeLayer: () => false,
    mayReturn: (path) => path !== '/phone-call',
    isOnce: () => false,
    observer: new RouteObserver(),
  })
  const saved = ['/', '/settings', '/phone-call'].map((location, i) => ({ key: `k${i}`, location }))
  fresh.start(saved)
  expect([fresh.top?.path, fresh.isWaiting]).toEqual(['/welcome', true])
  redirects = { '/welcome': '/' }
  fresh.recheck()
  expect(fresh.pages.map(({ key, opened }) => [key, opened])).toEqual([
    ['k0', false],
    ['k1', true],
  ])
  expect(fresh.isWaiting).toBe(false)
})

it('keeps a deep stack whole', () => {
  for (let i = 0; i < 40; i++) void stack.push(`/personal-home/${i}`)
  expect(stack.pages).toHaveLength(41)
})
