import { beforeEach, expect, test, vi } from 'vitest'
import { currentEdition } from '~/core/editions'
import type { Json } from '~/core/json'
import { KeyValueStore } from '~/core/KeyValueStore'
import { moments } from '~/core/moments'
import { installFakePlatform } from '~/platform/fake/FakePlatform'
import { isOnOwnHost, normalizeCdnUrl } from './cdn'
import { DomainManager } from './DomainManager'
import { failoverInterceptor } from './failoverInterceptor'
import type { HttpRequest } from './http'
import { TransportError } from './TransportError'

const own = currentEdition().urls.api
const line2 = `${new URL('/line2/api/', own)}`
/** The HTTP status with which each line answers; a line that isn't in here doesn't answer. */
const lines: Record<string, number> = {}
const probes: string[] = []

beforeEach(() => {
  vi.useFakeTimers()
  for (const line of Object.keys(lines)) delete lines[line]
  probes.length = 0
  vi.stubGlobal('fetch', async (url: string) => {
    probes.push(url)
    if (!lines[url]) throw new TypeError('fetch failed')
    return { status: lines[url] }
  })
})

async function manager(
  stored: Record<string, string> = {},
  findDomainName = async (): Promise<Json> => null,
) {
  installFakePlatform({ boxes: { user_data: stored } })
  KeyValueStore.reset()
  return new DomainManager(await KeyValueStore.instance(), findDomainName)
}

test.each([
  [{}, own],
  [{ enable_url: 'https://b.example/' }, 'https://b.example/'],
  [{ enable_url: 'http://b.example/' }, own],
  [{ enable_url: `${new URL('/line2/api/', own)}` }, `${new URL('/line2/api/', own)}`],
])('with %j stored it starts at %s', async (stored, base) => {
  expect((await manager(stored)).apiBase).toBe(base)
})

test('media addresses', async () => {
  await manager({ cdn_url: 'https://cdn.example/' })
  const whole = 'https://cdn.example/a/b.png'
  expect(['a/b.png', '/a/b.png', whole, 'http://x/y', ''].map(normalizeCdnUrl)).toEqual([
    whole,
    whole,
    whole,
    'http://x/y',
    '',
  ])
})

test("own hosts are the edition's, and those that the service has named for media", async () => {
  const addresses = [
    own,
    'https://old.example/a.png',
    'https://new.example/a.png',
    'https://a@x.example/',
    'a.png',
  ]
  const findDomainName = async () => ({ cdnList: ['https://new.example/'] })
  const domains = await manager({ cdn_address_list: 'https://old.example/' }, findDomainName)
  expect(addresses.map(isOnOwnHost)).toEqual([true, true, false, false, true])
  await domains.refreshServerDomains('coldStart')
  expect(addresses.map(isOnOwnHost)).toEqual([true, false, true, false, true])
})

test('takes the first line that answers, also with 404, and remembers it', async () => {
  const domains = await manager({ address_list: 'https://b/,http://c/,https://d/,https://b/,https://e/' })
  const retried = vi.fn()
  const stop = moments.networkBack.add(retried)
  Object.assign(lines, { 'https://b/': 503, 'https://d/': 404, 'https://e/': 200 })
  await domains.checkDomains()
  expect(probes).toEqual([own, line2, 'https://b/', 'https://d/'])
  expect(domains.apiBase).toBe('https://d/')
  expect(retried).toHaveBeenCalledOnce()
  stop()
  expect(KeyValueStore.current.readString('enable_url')).toBe('https://d/')
})

test('while no line answers it looks again, and says when one is back', async () => {
  const domains = await manager()
  const retried = vi.fn()
  const stop = moments.networkBack.add(retried)
  await domains.checkDomains()
  await vi.advanceTimersByTimeAsync(30_000)
  expect(probes).toEqual([own, line2, own, line2])
  expect(retried).not.toHaveBeenCalled()
  lines[own] = 200
  await vi.advanceTimersByTimeAsync(30_000)
  expect(retried).toHaveBeenCalledOnce()
  await vi.advanceTimersByTimeAsync(120_000)
  expect(probes).toHaveLength(5)

  // A request that fails right after a check is answered by the next check.
  const send = failoverInterceptor(domains)(async () => {
    throw new TransportError('connectionError')
  })
  for (const passed of [1, 29_998, 1]) {
    await send({} as HttpRequest).catch(() => {})
    await vi.advanceTimersByTimeAsync(passed)
  }
  expect([probes.length, retried.mock.calls.length]).toEqual([7, 3])
  stop()
})

test('a check whose timer runs a moment too early is not forgotten', async () => {
  const domains = await manager()
  await domains.checkDomains()
  const now = performance.now.bind(performance)
  const clock = vi.spyOn(performance, 'now').mockImplementation(() => now() - 0.5)
  await vi.advanceTimersByTimeAsync(30_002)
  expect(probes).toEqual([own, line2, own, line2])
  clock.mockRestore()
})

test('what fails on the old line after the switch is asked for again too', async () => {
  let answer = (_: Json) => {}
  const domains = await manager({}, () => new Promise((resolve) => (answer = resolve)))
  const retried = vi.fn()
  const stop = moments.networkBack.add(retried)
  const send = failoverInterceptor(domains)(async () => {
    throw new TransportError('connectionError')
  })
  const fail = () => send({} as HttpRequest).catch(() => {})
  lines[line2] = 200
  await Promise.all([fail(), fail()])
  await vi.advanceTimersByTimeAsync(1)
  expect(retried).toHaveBeenCalledTimes(1)

  // The check still asks the service for its addresses.
  await fail()
  answer(null)
  await vi.advanceTimersByTimeAsync(1)
  expect(retried).toHaveBeenCalledTimes(2)
  stop()
})

test.each([
  ['nothing else was answered', {}, 1],
  ['others were answered meanwhile', { isAnswered: true }, 0],
  ['others were answered until their line was dead too', { isAnswered: true, isReplaced: true }, 1],
])('an endpoint that never answers is asked again only if its line was dead: %s', async (_, day, times) => {
  const { isAnswered = false, isReplaced = false }: { isAnswered?: boolean; isReplaced?: boolean } = day
  let endSearch = (_: Json) => {}
  const domains = await manager({}, () => new Promise((resolve) => (endSearch = resolve)))
  lines[isReplaced ? line2 : own] = 200
  const retried = vi.fn()
  const stop = moments.networkBack.add(retried)
  const send = failoverInterceptor(domains)(async ({ path }) => {
    if (path === 'quick') return { status: 200, statusText: '', data: null }
    throw await new Promise((late) =>
      setTimeout(late, path === 'slow' ? 30_000 : 30_001, new TransportError('connectionTimeout')),
    )
  })
  const ask = (path: string) =>
    send({
      path,
      base: domains.apiBase,
      startedAt: performance.now(),
    } as HttpRequest).catch((error: Error) => error.message)
  const slow = ask('slow')
  void ask('slower')
  await vi.advanceTimersByTimeAsync(10_000)
  if (isAnswered) await ask('quick')
  await vi.advanceTimersByTimeAsync(20_000)
  expect(retried).toHaveBeenCalledTimes(times)
  expect(await slow).toBe(isAnswered ? '请求超时，请稍后重试' : '网络恢复中，正在切换线路...')
  // The second request fails while the search still goes on.
  await vi.advanceTimersByTimeAsync(1)
  endSearch(null)
  await vi.advanceTimersByTimeAsync(60_000)
  expect(retried).toHaveBeenCalledTimes(2 * times)
  stop()
})

test('many failures within 30 s start one check, and blame no network during it, whatever the clock says', async () => {
  const domains = await manager()
  const send = failoverInterceptor(domains)(async () => {
    throw new TransportError('connectionError')
  })
  const fail = () => send({} as HttpRequest).catch((error: Error) => error.message)
  expect(await Promise.all([fail(), fail()])).toEqual(Array(2).fill('网络恢复中，正在切换线路...'))
  vi.setSystemTime(Date.now() - 3_600_000)
  await vi.advanceTimersByTimeAsync(29_999)
  expect(await fail()).toBe('网络连接失败，请检查网络设置')
  expect(probes).toHaveLength(2)
  await vi.advanceTimersByTimeAsync(1)
  await fail()
  expect(probes).toHaveLength(4)
})

test('keeps the lines that the service names, and none of a broken answer', async () => {
  let answer: Json = { apiList: ['https://b', 'http://evil/', 7], cdnList: ['http://c', 'ftp://c'] }
  const domains = await manager({}, async () => answer)
  await domains.refreshServerDomains('coldStart')
  answer = { apiList: [] }
  await domains.refreshServerDomains('coldStart')
  expect(domains.candidateHosts()).toEqual([own, line2, 'https://b/'])
  expect(KeyValueStore.current.readString('cdn_address_list')).toBe('http://c/')
})
