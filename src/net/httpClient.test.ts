import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { KeyValueStore } from '~/core/KeyValueStore'
import { serviceNow } from '~/core/serviceClock'
import { connectShell, type Shell, shell } from '~/core/shell'
import { isAbort } from '~/core/signals'
import { userScope } from '~/core/userScope'
import { installFakePlatform } from '~/platform/fake/FakePlatform'
import type { Fault } from '../../service/Faults'
import { type Service, startService } from '../../service/startService'
import { buildCommonParams } from './commonParameters'
import type { DomainManager } from './DomainManager'
import { createHttpClient } from './httpClient'
import { ServiceKey } from './ServiceKey'
import { TransportError } from './TransportError'
import { isTold } from './toldFailures'

const PATH = 'user/app/start'
let service: Service
const domains = { apiBase: '', mayCheck: false, checkDomains() {}, checkAfterRest() {} }
const told: string[] = []

beforeAll(async () => {
  service = await startService({ port: 0, quiet: true })
  domains.apiBase = `${service.url}api/`
  const tell = Object.keys(shell).map((name) => [
    name,
    (what?: unknown) => told.push(what === undefined ? name : `${name} ${JSON.stringify(what)}`),
  ])
  connectShell(Object.fromEntries(tell) as Partial<Shell>)
})
afterAll(() => service.close())

beforeEach(async () => {
  installFakePlatform({ boxes: { user_data: { session_id: 'one' } } })
  KeyValueStore.reset()
  await KeyValueStore.instance()
  vi.useFakeTimers({ toFake: ['performance'] })
  vi.advanceTimersByTime(60_000 * ++minutes)
  told.length = 0
})
let minutes = 0

function client(timeoutMs = 30_000) {
  const serviceKey = new ServiceKey({ url: () => `${service.url}config.json` })
  return createHttpClient(
    { serviceKey, commonParameters: () => buildCommonParams(), timeoutMs },
    domains as unknown as DomainManager,
  )
}
const failure = (fault: Fault) => {
  service.faults.next(PATH, fault)
  return client()({ path: PATH }).then(
    () => null,
    (error: unknown) => error,
  )
}

test('an answer tells the time to a phone whose clock is a day off; a slow one puts no right clock wrong', async () => {
  vi.useRealTimers()
  const now = Date.now()
  const day = 86_400_000
  const send = client()
  for (const clock of [now + day, now - day, now]) {
    vi.useFakeTimers({ toFake: ['Date'], now: clock })
    await send({ path: PATH })
    expect(Math.abs(serviceNow() - now)).toBeLessThan(10_000)
  }
  const { fetch } = globalThis
  vi.spyOn(globalThis, 'fetch').mockImplementationOnce(async (...request) => {
    const answer = await fetch(...request)
    vi.setSystemTime(now + 60_000)
    return answer
  })
  await send({ path: PATH })
  expect(Math.abs(serviceNow() - now - 60_000)).toBeLessThan(10_000)
})

test('a request is opened by the service, its answer by the app', async () => {
  expect(await client()({ path: 'user/app/findDomainName', body: { text: '你好' } })).toMatchObject({
    cdnList: [`${service.url}cdn/`],
  })
  expect(told).toEqual([])
})

test.each<[number, string, object | null, string, string[]]>([
  [500, '', null, '登录已过期，请重新登录', ['sessionExpired "登录已过期，请重新登录"']],
  [501, '余额不足', null, '余额不足', ['toast "余额不足"']],
  [501, '', null, '请求失败', []],
  [403, '', null, '无权限访问', []],
  [1303, '图片违规', null, '图片违规', []],
  [2201, '内容已下架', null, '内容已下架', []],
  [1011, '30', null, '请求失败', []],
  [505, '', { title: 'no content' }, '请求失败', []],
])('code %i with message "%s"', async (code, message, errorData, expected, feedbacks) => {
  const error = await failure({ code, message, errorData: errorData as never })
  expect(error).toMatchObject({ name: 'ApiError', code, message: expected, sent: message, data: errorData })
  expect(told).toEqual(feedbacks)
})

test('status 401 ends the session as well, and says so even if nobody waits for the request', async () => {
  const send = client()
  await send({ path: 'user/app/findDomainName' })
  vi.spyOn(globalThis, 'fetch').mockResolvedValueOnce(new Response('', { status: 401 }))
  await expect(send({ path: 'user/app/findNews', quiet: true })).rejects.toMatchObject({ status: 401 })
  expect(told).toEqual(['sessionExpired "登录已过期，请重新登录"'])
})

test.each([true, false])('whose login has ended knows it; who has none reads why: %s', async (isLoggedIn) => {
  if (!isLoggedIn) await KeyValueStore.current.remove('session_id')
  const send = client()
  const ask = () => send({ path: PATH }).catch((reason: unknown) => reason)
  service.faults.next(PATH, { code: 500, message: '系统繁忙' })
  const refused = await ask()
  vi.spyOn(globalThis, 'fetch').mockResolvedValueOnce(new Response('', { status: 401 }))
  const closed = await ask()
  expect([isTold(refused), isTold(closed), told.length]).toEqual(
    isLoggedIn ? [true, true, 2] : [false, false, 0],
  )
})

test('code 505 shows the dialog that the service describes', async () => {
  vi.spyOn(shell, 'serverDialog')
  const errorData = {
    content: '去认证',
    touchType: 'Url',
    touchText: '好',
    cancelable: 'TRUE',
    cancelBtnText: '',
  }
  expect(await failure({ code: 505, message: '弹窗', errorData })).toMatchObject({ reason: '去认证' })
  expect(shell.serverDialog).toHaveBeenCalledExactlyOnceWith({
    title: '提示',
    content: '去认证',
    picture: null,
    confirmText: '好',
    cancelText: '取消',
    dismissible: true,
    touchType: 'Url',
    touchValue: '',
  })
})

test.each<[number, string, string, boolean]>([
  [505, '', '去认证', true],
  [505, '请先认证', '', false],
  [501, '余额不足', '', true],
  [501, '', '', false],
  [1303, '图片违规', '', false],
])('code %i with "%s" and the dialog "%s": whoever has asked need not tell of it: %s', async (...row) => {
  const [code, message, content, isKnown] = row
  service.faults.next(PATH, { code, message, errorData: { content } })
  const error = await client()({ path: PATH }).catch((failure: unknown) => failure)
  expect(isTold(error)).toBe(isKnown)
})

test.each<[string, Fault, string, string]>([
  ['lost', { broken: 'lost' }, 'connectionError', '网络连接失败，请检查网络设置'],
  ['a bad gateway', { broken: 'status' }, 'badResponse', '服务器错误，请稍后重试'],
  ['not from the service', { broken: 'garbage' }, 'unknown', '数据解析失败'],
  ['cut', { broken: 'cut' }, 'unknown', '数据解析失败'],
  ['encrypted with another key', { broken: 'key' }, 'unknown', '数据解析失败'],
  ['of a wrong type', { broken: 'type' }, 'unknown', '数据解析失败'],
])('an answer that is %s', async (_, fault, kind, message) => {
  const error = (await failure(fault)) as TransportError
  expect(error).toBeInstanceOf(TransportError)
  expect([error.kind, error.message, isTold(error)]).toEqual([kind, message, false])
  expect(told).toEqual([])
})

test('an empty answer is no refusal, since the service may have taken coins; a very long one is read', async () => {
  expect(await failure({ broken: 'empty' })).toEqual(new TransportError('badResponse', { status: 200 }))
  expect(await failure({ broken: 'long' })).toBeNull()
})

test('a slow answer ends in time, an aborted one without a word', async () => {
  // This path is used only here: on a busy machine a request ends before the service has heard of it, and leaves its
  // fault to the next request of the path.
  const path = 'slow'
  service.faults.next(path, { broken: null, delay: 300 })
  await expect(client(50)({ path })).rejects.toMatchObject({ kind: 'connectionTimeout' })

  service.faults.next(path, { broken: null, delay: 300 })
  const page = new AbortController()
  setTimeout(() => page.abort(), 20)
  const error = await client()({ path, signal: page.signal }).catch((reason) => reason)
  expect(isAbort(error)).toBe(true)
  expect(told).toEqual([])
})

test.each([
  ['the session has ended', () => userScope.end()],
  ['another one has begun', () => KeyValueStore.current.write('session_id', 'two')],
  ['nobody is logged in', () => KeyValueStore.current.remove('session_id')],
])('a late "session expired" does nothing when %s meanwhile', async (_, change) => {
  const late = failure({ code: 500, delay: 50 })
  await change()
  expect(await late).toMatchObject({ code: 500 })
  expect(told).toEqual([])
})

test('a service that came back with another key is asked again', async () => {
  const send = client()
  await send({ path: PATH })
  const { port } = new URL(service.url)
  await service.close()
  service = await startService({ port: Number(port), quiet: true })
  await Promise.all([send({ path: PATH }), send({ path: PATH })])
  expect(told).toEqual([])
})

test('of a quiet request the user hears nothing by itself', async () => {
  const faults: Fault[] = [
    { code: 2201, message: '内容已下架' },
    { code: 501, message: '余额不足' },
    { code: 505, errorData: { content: '去认证' } },
    { broken: 'status' },
  ]
  for (const fault of faults) {
    service.faults.next(PATH, fault)
    const error = await client()({ path: PATH, quiet: true }).catch((failure: unknown) => failure)
    expect(error).toBeInstanceOf(Error)
  }
  expect(told).toEqual([])
})
