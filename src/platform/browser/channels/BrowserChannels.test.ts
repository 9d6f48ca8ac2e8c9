import { expect, it, vi } from 'vitest'
import { soon } from '~/testing/soon'
import { addressesAt } from '../../fake/addressesAt'
import { FakePlatform } from '../../fake/FakePlatform'
import type { OpenApp } from '../openApp'
import { BrowserChannels } from './BrowserChannels'
import { channelTable } from './channelTable'

const addresses = addressesAt('http://service.test')
const hostOf = (phone: FakePlatform, openApp: OpenApp = async () => null) =>
  Object.assign(phone, { openApp, addresses })
const channels = () => new BrowserChannels(channelTable, hostOf(new FakePlatform()))
const bridge = (module: string, method: string) => ({ module, method, arguments: {} })

it('answers known methods and says so of the others', async () => {
  const native = channels()
  expect(await native.invoke('native_bridge', 'invoke', bridge('splash', 'hide'))).toBe(true)
  for (const [channel, method, args] of [
    ['nothing', 'x', null],
    ['toString', 'x', null],
    ['native_wechat', 'toString', null],
    ['native_bridge', 'invoke', bridge('nothing', 'x')],
    ['native_bridge', 'invoke', bridge('splash', 'x')],
  ] as const) {
    await expect(native.invoke(channel, method, args)).rejects.toMatchObject({ code: 'not-implemented' })
  }
})

it.each([
  ['native_notification_events', ['9']],
  ['wechat_sdk_events', ['9']],
  ['native_push_route_events', ['9']],
  ['native_app_lifecycle_events', []],
])('of %s the first listener hears %j from before', (channel, kept) => {
  const native = channels()
  const heard: unknown[] = []
  const listen = () => native.events(channel, (event) => heard.push(event))
  for (const event of ['8', '9']) native.emit(channel, event)
  listen()
  listen()()
  expect(heard).toEqual(kept)
})

it('gives the device one lasting id, also through the answer that comes by itself', async () => {
  const native = channels()
  const answer = new Promise((resolve) =>
    native.handle('sm_fraud', (method, args) => resolve([method, args])),
  )
  const id = await native.invoke('sm_fraud', 'getDeviceId')
  expect(id).toMatch(/^[0-9a-f]{32}$/)
  await native.invoke('sm_fraud', 'create', {})
  expect(await answer).toEqual(['onSuccess', { serverId: id }])
})

it('records and plays through the HarmonyOS channels', async () => {
  const phone = new FakePlatform()
  const native = new BrowserChannels(channelTable, hostOf(phone))
  expect(await native.invoke('native_voice_sign', 'stopRecording')).toMatchObject({ success: false })
  await native.invoke('native_voice_sign', 'startRecording')
  const made = (await native.invoke('native_voice_sign', 'stopRecording')) as { path: string }
  expect(made).toMatchObject({ success: true, duration: 3 })
  expect(await native.invoke('native_story_audio', 'openUrl', { url: made.path })).toMatchObject({
    success: true,
    state: 'playing',
  })
  phone.audio.playError = new Error('No sound')
  await expect(native.invoke('native_story_audio', 'openUrl', { url: '' })).rejects.toMatchObject({
    name: 'ChannelError',
    message: 'No sound',
  })
})

it("HarmonyOS's shop keeps what was paid when the app ends there, and no order that was given up", async () => {
  const phone = new FakePlatform()
  const paid = new Set<string>()
  vi.stubGlobal('fetch', async (address: URL, { body }: { body: string }) => {
    expect(address.href).toBe('http://service.test/api/cashier/order')
    const { orderNo } = JSON.parse(body)
    return Response.json({ data: { receipt: paid.has(orderNo) ? `receipt ${orderNo}` : '' } })
  })
  vi.stubGlobal('document', { title: '暖屿' })
  /** Starts the app, and ends it while the cashier is open, which never answers. */
  const run = (answer: Promise<unknown> = new Promise(() => {})) =>
    new BrowserChannels(
      channelTable,
      hostOf(phone, async () => ({ answer })),
    )
  const buy = (native: BrowserChannels, orderNo: string) =>
    native.invoke('native_iap', 'createPurchase', { orderNo, productId: 'coins.1', productType: 0 })
  const unfinished = () => run().invoke('native_iap', 'queryUnfinishedPurchases', { productType: 0 })

  void buy(run(), 'given up')
  await soon(async () => expect(await unfinished()).toEqual([]))
  void buy(run(), 'W1')
  paid.add('W1')
  await soon(async () => expect(await unfinished()).toHaveLength(1))
  await expect(buy(run(), 'W2')).rejects.toMatchObject({ code: 'product_owned' })
  const [purchase] = (await unfinished()) as { purchaseOrderId: string; jwsPurchaseOrder: string }[]
  expect(purchase).toMatchObject({ purchaseOrderId: 'W1', jwsPurchaseOrder: 'receipt W1' })
  await run().invoke('native_iap', 'finishPurchase', purchase)
  expect(await unfinished()).toEqual([])
  expect(await buy(run(Promise.resolve({ result: 'paid', receipt: 'r' })), 'W3')).toMatchObject({
    jwsPurchaseOrder: 'r',
  })
})

it('WeChat opens for a build that goes with the local service, and answers on its stream', async () => {
  const phone = new FakePlatform()
  const answers: unknown[] = [{ type: 2, errCode: 0 }, null]
  const messages: object[] = []
  const native = new BrowserChannels(
    channelTable,
    hostOf(phone, async (_, message) => {
      messages.push(message)
      return answers.length > 0 ? { answer: Promise.resolve(answers.shift()) } : null
    }),
  )
  vi.stubGlobal('document', { title: '暖屿' })
  vi.stubGlobal('fetch', async () => Response.json({ phone: '138****0001' }))
  const heard: unknown[] = []
  native.events('wechat_sdk_events', (event) => heard.push(event))
  const { path } = phone.files.create('a.png', new Blob(['png']))
  const share = (filePath: string) =>
    native.invoke('wechat_sdk', 'shareImage', { filePath, scene: 1, title: 't' })

  expect([await native.invoke('wechat_sdk', 'registerApp', { appId: 'wx1' }), await share(path)]).toEqual([
    false,
    false,
  ])
  await native.invoke('wechat_sdk', 'registerApp', { appId: 'local-wechat' })
  expect(await native.invoke('wechat_sdk', 'isWeChatInstalled')).toBe(true)
  expect([await share('local://gone'), await share(path), await share(path), await share(path)]).toEqual([
    false,
    true,
    true,
    false,
  ])
  expect(messages[0]).toMatchObject({ ask: 'share', scene: 1, title: 't', from: '暖屿' })
  expect(heard).toEqual([{ type: 2, errCode: 0 }])
})

it.each([
  ['with the page for every path', async () => new Response('<!doctype html>')],
  ['that speaks of another phone', async () => Response.json({ phone: 'iPhone' })],
  ['that cannot be asked', async () => Promise.reject(new TypeError('Failed to fetch'))],
])('at a service %s no other app is installed', async (_, answer) => {
  const asked = vi.fn(answer)
  vi.stubGlobal('fetch', asked)
  vi.stubGlobal('document', { title: '暖屿' })
  const native = channels()
  await native.invoke('wechat_sdk', 'registerApp', { appId: 'local-wechat' })
  expect(await native.invoke('wechat_sdk', 'isWeChatInstalled')).toBe(false)
  expect(await native.invoke('native_alipay_cycle', 'isAlipayInstalled')).toBe(false)
  expect(asked.mock.calls.map(([address]: unknown[]) => String(address))).toEqual(
    Array(2).fill('http://service.test/web/phone.json'),
  )

  await expect(native.invoke('native_wechat', 'login', {})).rejects.toMatchObject({ code: 'not-implemented' })

  // The real WeChat may be installed all the same, so a link leads to it at once.
  const leave = vi.fn(() => ({}))
  vi.stubGlobal('window', { open: leave })
  expect(await native.invoke('wechat_sdk', 'open', { url: 'weixin://pay' })).toBe(true)
  expect(leave).toHaveBeenCalledExactlyOnceWith('weixin://pay', '_blank')
  expect(asked).toHaveBeenCalledTimes(2)
})
