// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { BrowserChannels } from '../browser/channels/BrowserChannels'
import { FakeFiles } from '../fake/FakeFiles'
import type { PhonePort } from './findPhonePorts'
import { PhoneChannels } from './PhoneChannels'
import { phoneClipboard } from './phoneServices'

interface Call {
  id: number
  channel: string
  method: string
  args: unknown
}

/** Plays the phone's side, which answers each call with a text or an object that goes over the port. */
function phone(answer: (call: Call) => object | string | null = ({ id }) => ({ id, result: null })) {
  const heard: Call[] = []
  const say = (message: object | string) =>
    port.onmessage?.({
      data: typeof message === 'string' ? message : JSON.stringify(message),
    } as MessageEvent)
  const port: PhonePort = {
    onmessage: null,
    postMessage(text) {
      const call = JSON.parse(text) as Call
      heard.push(call)
      const answered = call.method === 'hello' ? { id: call.id, result: null } : answer(call)
      if (answered) queueMicrotask(() => say(answered))
    },
  }
  return { port, heard, say }
}

const own = (files = new FakeFiles()) =>
  new BrowserChannels({ native_wechat: () => ({ initialize: () => 'from the browser' }) }, {
    files,
  } as unknown as ConstructorParameters<typeof BrowserChannels>[1])
/** The channels in a phone that has given its port before the page runs. */
const inPhone = (port: PhonePort, browser = own()) =>
  new PhoneChannels(browser).connect((found) => found(port))
const ask = (channels: PhoneChannels) => channels.invoke('native_wechat', 'initialize', { appId: 'a' })

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

it('a call goes to the phone, and to the browser where the phone knows nothing', async () => {
  const { port, heard } = phone(({ id, method }) =>
    method === 'initialize' ? { id, result: true } : { id, error: { code: 'not-implemented' } },
  )
  const channels = inPhone(port)
  expect(await ask(channels)).toBe(true)
  expect(heard.at(-1)).toMatchObject({ channel: 'native_wechat', method: 'initialize', args: { appId: 'a' } })
  await expect(channels.invoke('native_wechat', 'other')).rejects.toMatchObject({ code: 'not-implemented' })
  const old = inPhone(phone(({ id }) => ({ id, error: { code: 'not-implemented' } })).port)
  expect(await ask(old)).toBe('from the browser')
})

it('the phone gets a whole file in place of its path, which means nothing to it', async () => {
  vi.useRealTimers()
  const files = new FakeFiles()
  const { path } = files.create('a.png', new Blob(['hello'], { type: 'image/png' }))
  const { port, heard } = phone()
  const channels = inPhone(port, own(files))
  for (const filePath of [path, 'local://gone'])
    await channels.invoke('native_wechat', 'shareImage', { filePath, scene: 1 })
  expect(heard.slice(-2).map(({ args }) => args)).toEqual([
    { filePath: 'data:image/png;base64,aGVsbG8=', scene: 1 },
    { filePath: 'local://gone', scene: 1 },
  ])
})

it.each<[string, (call: Call) => object | null, unknown]>([
  ['says no', ({ id }) => ({ id, error: { code: '7', message: 'No' } }), { code: '7', message: 'No' }],
  ['is never heard of again', () => null, { code: 'timeout' }],
  ['answers another call', () => ({ id: 99, result: true }), { code: 'timeout' }],
])('a phone that %s fails the call and leaves it undone', async (_, answer, error) => {
  const asked = ask(inPhone(phone(answer).port))
  const failed = expect(asked).rejects.toMatchObject(error as object)
  await vi.advanceTimersByTimeAsync(5000)
  await failed
})

it('a call that the phone is working at takes as long as the user likes', async () => {
  const { port, heard, say } = phone(({ id }) => ({ id, working: true }))
  const asked = ask(inPhone(port))
  await vi.advanceTimersByTimeAsync(60_000)
  say({ id: heard.at(-1)!.id, result: 'at last' })
  expect(await asked).toBe('at last')
})

it('calls wait ten seconds for a phone to say its first word, and are answered without one that never does', async () => {
  const late = phone(({ id }) => ({ id, result: 'from the phone' }))
  let arrive = (_port: PhonePort) => {}
  const channels = new PhoneChannels(own()).connect((found) => {
    arrive = found
  })
  const first = ask(channels)
  await vi.advanceTimersByTimeAsync(9900)
  arrive(late.port)
  expect(await first).toBe('from the phone')

  const silent: PhonePort = { postMessage() {}, onmessage: null }
  const alone = ask(inPhone(silent))
  await vi.advanceTimersByTimeAsync(10_000)
  expect(await alone).toBe('from the browser')
})

it('calls go through the latest port that the phone has spoken through', async () => {
  const [first, second] = [1, 2].map((name) => phone(({ id }) => ({ id, result: `port ${name}` })))
  let give = (_port: PhonePort) => {}
  const channels = new PhoneChannels(own()).connect((found) => {
    give = found
  })
  give(first!.port)
  expect(await ask(channels)).toBe('port 1')
  give({ postMessage() {}, onmessage: null })
  expect(await ask(channels)).toBe('port 1')
  give(second!.port)
  await vi.advanceTimersByTimeAsync(0)
  first!.say({ channel: 'native_app_lifecycle_events', event: 'foreground' })
  expect(await ask(channels)).toBe('port 2')
})

it('the phone calls the app and tells it of events; what is no message changes nothing', async () => {
  const { port, heard, say } = phone()
  const channels = inPhone(port)
  await ask(channels)
  const events: unknown[] = []
  channels.events('native_push_route_events', (event) => events.push(event))
  channels.handle('native_bridge', (method, args) => {
    if (method === 'fail') throw new Error('Broken')
    return [method, args]
  })
  for (const nonsense of [
    '',
    '{',
    'null',
    '[]',
    '7',
    '{"id":"1"}',
    '{"id":1}',
    '{"channel":"native_bridge"}',
  ])
    say(nonsense)
  say({ channel: 'native_push_route_events', event: { route: '/settings' } })
  say({ id: 1, channel: 'native_bridge', method: 'dispatch', args: { a: 1 } })
  say({ id: 2, channel: 'native_bridge', method: 'fail' })
  say({ id: 3, channel: 'nobody', method: 'x' })
  await vi.advanceTimersByTimeAsync(0)
  expect(events).toEqual([{ route: '/settings' }])
  expect(heard.slice(-3)).toEqual([
    { id: 1, result: ['dispatch', { a: 1 }] },
    { id: 2, error: { code: 'error', message: 'Broken' } },
    { id: 3, error: { code: 'not-implemented', message: 'The app does not answer nobody' } },
  ])
  expect(await ask(channels)).toBeNull()
})

it.each([
  [{ result: '1234' }, '1234'],
  [{ result: null }, ''],
  [{ error: { code: 'not-implemented' } }, 'as the browser reads it'],
])('the clipboard is read by the phone, which answers %o', async (answer, text) => {
  const channels = inPhone(phone(({ id }) => ({ id, ...answer })).port)
  const browser = { write: async () => {}, read: async () => 'as the browser reads it' }
  expect(await phoneClipboard(channels, browser).read()).toBe(text)
})
