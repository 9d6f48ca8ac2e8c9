import { beforeEach, expect, test, vi } from 'vitest'
import { KeyValueStore } from '~/core/KeyValueStore'
import { installFakePlatform } from '~/platform/fake/FakePlatform'
import type { H5Action } from './H5Action'
import { JsBridge } from './JsBridge'

// The trusted origins from the build's settings are added to the edition's own addresses, from which the pages come.
vi.mock('~/core/buildSettings', async (original) => {
  const { buildSettings } = await original<typeof import('~/core/buildSettings')>()
  const urls = { ...buildSettings.urls, web: 'https://h5.nuanyu.cn/web/', cdn: 'https://cdn.nuanyu.cn/' }
  return { buildSettings: { ...buildSettings, urls, trustedWebOrigins: ['https://party.cn:8443/x'] } }
})

const OWN = 'https://h5.nuanyu.cn'
const actions: H5Action[] = []
const bridge = new JsBridge((action) => void actions.push(action))
const prompt = (call: unknown, origin = OWN) =>
  JSON.parse(
    bridge.handlePrompt(
      origin,
      `__mirvane_bridge__:${typeof call === 'string' ? call : JSON.stringify(call)}`,
    ) ?? 'null',
  )

beforeEach(async () => {
  actions.length = 0
  installFakePlatform({ name: 'ohos', boxes: { user_data: { session_id: 's-7', user_id: 7 } } })
  KeyValueStore.reset()
  await KeyValueStore.instance()
})

test.each([
  [OWN, true],
  ['https://party.cn:8443', true],
  ['http://h5.nuanyu.cn', false],
  ['https://h5.nuanyu.cn:444', false],
  ['https://h5.nuanyu.cn.evil.cn', false],
  ['https://nuanyu.cn', false],
  ['https://cdn.nuanyu.cn', false],
  ['https://party.cn', false],
  ['null', false],
  ['', false],
])('a page of %s knows the session: %s', (origin, isTrusted) => {
  const ask = (name: string, ...args: unknown[]) => bridge.answer(origin, name, args).data
  expect([ask('getSessionId'), ask('getUserId'), ask('getRoomId')]).toEqual(
    isTrusted ? ['s-7', '7', ''] : ['', '0', ''],
  )
  expect(JSON.parse(ask('getMobileDeviceInfo') as string).s).toBe(isTrusted ? 's-7' : undefined)
  expect(ask('perFormAppAction', { action: 'close' })).toMatchObject({ ok: isTrusted })
  expect(actions).toHaveLength(isTrusted ? 1 : 0)
})

test('nobody is logged in', async () => {
  installFakePlatform()
  KeyValueStore.reset()
  expect(bridge.answer(OWN, 'getMobileDeviceInfo', []).data).toBe('{}')
  await KeyValueStore.instance()
  expect(bridge.answer(OWN, 'getSessionId', []).data).toBe('')
  expect(bridge.answer(OWN, 'getUserId', []).data).toBe('0')
})

test.each<[string, unknown, object]>([
  ['answers', { handler: '__ping__' }, { ok: true, data: 'pong' }],
  ['is Android on HarmonyOS too', { handler: 'getPlatform', args: null }, { ok: true, data: 'android' }],
  ['knows its names', { handler: 'toString' }, { ok: false, error: 'no handler: toString' }],
  ['needs a name', {}, { ok: false, error: 'no handler: null' }],
  ['wants an object', [1], { ok: false, error: 'bad payload' }],
  ['wants JSON', '{', { ok: false, error: expect.stringMatching(/^parse error: /) }],
  [
    'wants a list',
    { handler: '__ping__', args: 7 },
    { ok: false, error: expect.stringMatching(/^parse error/) },
  ],
])('a call by prompt %s', (_, call, reply) => expect(prompt(call)).toEqual(reply))

test('other prompts are left to the browser', () => {
  expect([bridge.handlePrompt(OWN, '你的名字？'), bridge.handlePrompt(OWN, undefined)]).toEqual([null, null])
})

const text = JSON.stringify
test.each<[string, unknown, boolean, unknown]>([
  ['an object', { action: 'close', param: { a: 1 } }, true, { action: 'close', param: { a: 1 } }],
  ['its text', text({ action: 'close', param: [1] }), true, { action: 'close', param: null }],
  ['the text of its text', text(text({ action: 'close' })), true, { action: 'close', param: null }],
  ['a third level', text(text(text({ action: 'close' }))), true, undefined],
  ['nothing', undefined, true, undefined],
  ['a list', [1], true, undefined],
  ['an action that is a number', { action: 7 }, false, undefined],
  ['broken text', '{', false, undefined],
])('an action comes as %s', (_, payload, ok, action) => {
  expect(prompt({ handler: 'perFormAppAction', args: payload === undefined ? [] : [payload] })).toMatchObject(
    {
      ok: true,
      data: { ok },
    },
  )
  expect(actions).toEqual(action ? [action] : [])
})
