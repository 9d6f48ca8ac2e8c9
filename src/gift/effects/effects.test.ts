import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { AnimEventBean } from '../giftEvents'
import { AnimationQueue } from './AnimationQueue'
import { parseEffectSource, pickEffectSource } from './effectSource'

test.each([
  ['', null],
  ['?playCount=2', null],
  ['a.webp', { url: 'a.webp', playCount: 1, width: null, height: null }],
  [
    'a.webp?playCount=2&width=300&height=x?width=1',
    { url: 'a.webp', playCount: 2, width: 300, height: null },
  ],
  // Addresses come from strangers too, who must not repeat an effect without end.
  ['a.webp?playCount=0', { url: 'a.webp', playCount: 1, width: null, height: null }],
  ['a.webp?playCount=999999', { url: 'a.webp', playCount: 5, width: null, height: null }],
])('the source %j', (text, source) => expect(parseEffectSource(text)).toEqual(source))

test('what cannot be played is no source', () => {
  const pick = (fields: Partial<AnimEventBean>) => pickEffectSource(AnimEventBean.make(fields))?.url
  expect(pick({ webUrl: '?a=1', gifUrl: 'b.gif' })).toBe('b.gif')
  expect(pick({ svgaUrl: 'c.svga' })).toBeUndefined()
})

const page = new AbortController()
let played: string[]
let queue: AnimationQueue
const add = (...urls: string[]) => {
  for (const webUrl of urls) queue.addAnimation(AnimEventBean.make({ webUrl }))
}
const pass = (ms: number) => vi.advanceTimersByTimeAsync(ms)

beforeEach(() => {
  vi.useFakeTimers()
  vi.stubGlobal('fetch', async (url: string, { signal }: RequestInit) => {
    if (url.includes('missing')) return new Response(null, { status: 404 })
    if (url.includes('slow')) await new Promise((_, end) => signal?.addEventListener('abort', end))
    return new Response('WEBP')
  })
  played = []
  queue = new AnimationQueue(page.signal)
  queue.subscribe((effect) => {
    const step = effect && `${effect.source.url}${effect.isLeaving ? ' leaves' : ''}`
    if (step) played.push(step)
  })
})
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

test('effects play one after the other, and each fades before the next', async () => {
  add('a', '', 'b', 'missing', 'c')
  await pass(0)
  expect(played).toEqual(['a'])
  queue.finished()
  await pass(299)
  expect(played).toEqual(['a', 'a leaves'])
  await pass(1)
  expect(played.splice(0)).toEqual(['a', 'a leaves', 'b'])
  // A broken file makes room at once.
  queue.failed()
  await pass(0)
  expect(played).toEqual(['c'])
  queue.finished()
  await pass(300)
  expect(queue.state).toBeNull()
  add('d')
  await pass(0)
  expect(played.at(-1)).toBe('d')
})

test("a peer's gifts do not cover the page for long, and leave out none of the user's own", async () => {
  const addPeers = (webUrl: string) => queue.addAnimation(AnimEventBean.make({ webUrl }), { isPeers: true })
  for (let i = 1; i <= 60; i++) addPeers(`peer ${i}`)
  add('own 1', 'own 2', 'own 3', 'own 4')
  addPeers('too much')
  for (let i = 0; i < 70; i++) {
    await pass(0)
    queue.finished()
    await pass(300)
  }
  const shown = played.filter((step) => !step.endsWith('leaves'))
  expect(shown.join()).toBe('peer 1,peer 2,peer 3,peer 4,own 1,own 2,own 3,own 4')
})

test('neither a slow file nor an endless one keeps the others waiting for long', async () => {
  add('slow', 'endless', 'next')
  await pass(10_000)
  expect(played).toEqual(['endless'])
  await pass(15_300)
  expect(played.at(-1)).toBe('next')
})
