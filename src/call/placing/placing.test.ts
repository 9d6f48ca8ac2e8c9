import '~/call/testCall'

import { renderToStaticMarkup } from 'react-dom/server'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { NetCallBean } from '~/call/models/NetCallBean'
import { NetCallPrice } from '~/call/models/NetCallPriceInfo'
import { startCallWithPriceSheet } from '~/call/public'
import { callProvider } from '~/call/state/CallProvider'
import { asked, CALL, callOf, PEER, records, tell } from '~/call/testCall'
import { inCallProvider } from '~/core/appState'
import { buildSettings } from '~/core/buildSettings'
import { sleep } from '~/core/signals'
import { ME, pass, world } from '~/im/testMessaging'
import { push } from '~/navigation/navigation'
import { ApiError } from '~/net/ApiError'
import { TransportError } from '~/net/TransportError'
import { layers } from '~/ui/layers'
import { chooseCall } from './chooseCall'
import { createCall } from './createCall'
import { ensureCallPermissions } from './ensureCallPermissions'
import { followOption } from './followOption'

const request = { userId: PEER, nickname: '她', source: 'Chat', media: 'All' } as const
const video = NetCallPrice.make({ action: 'Call', callType: 'Video' })
let page: AbortController
let bodies: object[]

beforeEach(() => {
  page = new AbortController()
  bodies = []
  world.answers.set('create', (body) => {
    bodies.push(body)
    return NetCallBean.write(callOf(ME, { callType: '' }))
  })
})
afterEach(() => {
  for (const { id } of layers.state.layers) layers.close(id)
  layers.setPage(null)
})
const dialogs = () => layers.state.layers.filter(({ leaving }) => !leaving).length

test('in a browser that connects nobody the user hears so before prices are shown', async () => {
  world.platform.canCall = false
  expect(await chooseCall(request)).toBe(false)
  expect([world.toast.mock.calls.flat(), dialogs()]).toEqual([['此浏览器不支持通话，请换一个浏览器'], 0])
})

test('prices are shown once a tap, also while those of another page are open', async () => {
  world.answers.set('priceV3', () => ({ priceList: [NetCallPrice.write(video)] }))
  for (const opened of [1, 2]) {
    layers.setPage(`page ${opened}`)
    void chooseCall(request)
    void chooseCall(request)
    await pass(100)
    // An impatient tap just before they appear.
    void chooseCall(request)
    await pass(100)
    expect(dialogs()).toBe(opened)
  }
})

test.each([0, 500])(
  'prices stay away when the user has gone on to another page, %i ms after the tap',
  async (ms) => {
    layers.setPage('home')
    world.answers.set('priceV3', () => sleep(1000).then(() => ({ priceList: [NetCallPrice.write(video)] })))
    void startCallWithPriceSheet(request)
    if (ms > 0) await pass(ms)
    layers.setPage('chat')
    await pass(3000)
    expect(dialogs()).toBe(0)
  },
)

test('whoever waits for the prices reads so', async () => {
  world.answers.set('priceV3', () => pass(1000))
  await chooseCall(request)
  expect(world.toast.mock.calls.flat()).toEqual(['加载中..'])
})

test('a call is placed as it was chosen, and its page opens', async () => {
  await createCall({ ...video, freeTime: true, prodId: 3 }, request, page.signal)
  expect(bodies).toEqual([
    { friendId: PEER, callType: 'Video', sourceType: 'Chat', useFreeTime: 'true', prodId: 3 },
  ])
  expect(callProvider().state).toMatchObject({
    phase: 'calling',
    isVideo: true,
    callInfo: { callId: CALL, callType: 'Video' },
  })
  expect(push).toHaveBeenCalledWith('/phone-call')
})

test.each([
  [true, 'is placed all the same', 2, 'calling', []],
  [false, 'is asked for once where each one may cost coins', 1, 'idle', [['创建通话失败']]],
])('a call whose answer is lost: if the service charges once (%s) it %s', async (chargesOnce, _, ...seen) => {
  vi.spyOn(buildSettings, 'chargesOnce', 'get').mockReturnValue(chargesOnce)
  world.answers.set('create', (body) => {
    if (bodies.push(body) === 1) throw new TransportError('badResponse', { status: 502 })
    return NetCallBean.write(callOf(ME))
  })
  await createCall(video, request, page.signal)
  expect([bodies.length, callProvider().state.phase, world.toast.mock.calls]).toEqual(seen)
})

test.each([
  ['calls somebody else', () => callProvider().startOutgoingCall(callOf(ME), true), 'calling'],
  ['closes the app', () => world.platform.lifecycle.emit('detached'), 'idle'],
])('a lost call does not ring again once the user, who has left its page, %s', async (_what, act, phase) => {
  let lose = (_: Error) => {}
  world.answers.set('create', (body) => {
    bodies.push(body)
    return new Promise((_, fail) => (lose = fail))
  })
  const lost = createCall(video, request, page.signal)
  page.abort()
  act()
  lose(new TransportError('receiveTimeout'))
  await pass(0)
  expect([bodies.length, callProvider().state.phase]).toEqual([1, phase])
  await lost
})

test.each([
  [503, '', '服务暂时不可用，请稍后重试'],
  [1001, '', '金币余额不足，请充值'],
  [1011, '', '金币余额不足，请充值'],
  [1005, '请先认证', '本人未实名认证'],
  [1019, '', '对方未实名认证'],
  [1401, '', '亲密等级达到lv3才能语音通话哦'],
  [1402, '', '需要确认通话价格'],
  [1403, '', '对方忙'],
  [1012, '现在不行', '现在不行'],
  [1012, '', '创建通话失败'],
  [null, '', '创建通话失败'],
  [2806, '', '对方忙', ['RECEIVE_BUSY']],
  [2010, '', null, [], 1],
  [2038, '', null, [], 1],
  [2002, '', '余额不足'],
])('the answer %o "%s" reads "%s"', async (code, message, words, types: string[] = [], asks = 0) => {
  world.answers.set('create', () => {
    // Nothing is sold over the page to which the user has gone on.
    if (code === 2002) layers.setPage('another call')
    throw code === null ? new TransportError('connectionError') : new ApiError(code, message)
  })
  void createCall(video, request, page.signal)
  await pass(100)
  expect(world.toast.mock.calls.flat()).toEqual(words === null ? [] : [words])
  expect([records().map(({ type }) => type), dialogs()]).toEqual([types, asks])
  expect(inCallProvider.state).toBe(false)
})

test.each([
  ['Call', 1, []],
  ['Invite', 0, ['已邀请对方']],
  ['Touch', 0, []],
])('of what stands beside the prices, "%s" begins %i calls and says %o', async (action, calls, words) => {
  world.answers.set('invite', () => ({ readOnly: 'True' }))
  const call = vi.fn()
  await followOption(NetCallPrice.make({ action }), PEER, { call, signal: page.signal })
  expect(call).toHaveBeenCalledTimes(calls)
  expect(world.toast.mock.calls.flat()).toEqual(words)
})

test('a call that has ended before its description has come opens no page', async () => {
  vi.mocked(push).mockClear()
  world.answers.set('create', () => {
    tell('NetCallBusy')
    return NetCallBean.write(callOf(ME))
  })
  await createCall(video, request, page.signal)
  expect([callProvider().state.phase, world.toast.mock.calls.flat()]).toEqual(['ended', ['对方忙']])
  expect(push).not.toHaveBeenCalled()
})

// These things happen when the call already rings at the other side.
test.each([
  ['the page is closed', () => page.abort(), []],
  [
    'another call has begun',
    () => callProvider().setIncomingCallInfo(callOf(PEER), false),
    ['正在通话中，请稍后再试'],
  ],
])('a call is given up when meanwhile %s', async (_what, happen, words) => {
  world.answers.set('create', () => {
    happen()
    return NetCallBean.write(callOf(ME, { callId: CALL + 1 }))
  })
  await createCall(video, request, page.signal)
  expect([asked, world.toast.mock.calls.flat()]).toEqual([['cancel'], words])
  expect(callProvider().state.phase).not.toBe('calling')
})

test.each([
  [['camera'], true, '无法获取摄像头权限，请到设置中开启'],
  [['microphone', 'camera'], true, '无法获取麦克风/摄像头权限，请到设置中开启'],
  [['camera'], false, null],
] as const)('without %o, video %s: %s', async (denied, isVideo, words) => {
  for (const kind of denied) world.platform.permissions.table[kind] = 'denied'
  expect(await ensureCallPermissions(isVideo, page.signal)).toBe(words === null)
  const dialog = layers.state.layers.find(({ level, leaving }) => level === 'dialog' && !leaving)
  expect(dialog ? renderToStaticMarkup(dialog.render()) : null).toEqual(
    words && expect.stringContaining(words),
  )
})
