import { isValidElement, type ReactNode } from 'react'
import { beforeEach, expect, test, vi } from 'vitest'
import { soon } from '~/testing/soon'
import { ongoingCalls } from '../../service/features/calls/OngoingCalls'
import { joinCall } from '../../service/features/calls/testLine'
import { sealedClient } from '../../service/testClient'
import { enterApp, startTheApp, startWithService } from './testApp'

// These tests make calls in the whole app without its views and its sound, against the local service. The other party
// is a client that knows only the service's requests.

const [HER, HIM] = ['13800000001', '13800000002']

const { service, app: first } = await startWithService()
let app = first
const ids = { her: 0, him: 0 }

const her = await sealedClient(service.url)
ids.her = service.world.personByPhone(HER)?.id ?? 0
ids.him = service.world.personByPhone(HIM)?.id ?? 0
service.world.ledger.add(ids.him, '充值', { coins: 10_000 })
beforeEach(async () => {
  await enterApp(app, HIM)
  await her.login(HER)
  // She has also rung in the test before, and one that failed has left its call open.
  const { unansweredCalls } = await import('~/call/incoming/unansweredCalls')
  await (await myCall()).hangUp()
  for (const callId of rung.splice(0)) {
    ongoingCalls(service.world).end(ongoing(callId), 'finished', null)
    unansweredCalls.forget(callId)
  }
})

const ask = async (name: string, body = {}) => (await her.call(`social/friend/netcall/${name}`, body)).data
const rung: number[] = []
const ring = async () => {
  const { callId } = await ask('create', { friendId: ids.him, callType: 'Voice', sourceType: 'Chat' })
  rung.push(callId)
  return callId
}
const ongoing = (callId: number) => {
  const person = service.world.person(ids.her) ?? expect.fail()
  return ongoingCalls(service.world).find(callId, person)
}
const myCall = async () => (await import('~/call/state/CallProvider')).callProvider()

/** The user takes the call that rings, as its page does once it is drawn. */
async function takeCall() {
  const call = await myCall()
  expect(await call.acceptCall()).toBe(true)
  connect(call.state.callInfo?.callId ?? 0)
  return call
}

/** Lets the two hear each other: otherwise the call ends after ten seconds, which a slow test may take. */
function connect(callId: number) {
  for (const id of [ids.her, ids.him]) joinCall(service.world, ongoing(callId), id)
  app.phone.rtc.tell({ type: 'onUserJoined', uid: ids.her })
}

/** The two answers in the window of an incoming call; null while there is no such window. */
function invitation() {
  const find = (node: ReactNode): Answers | null => {
    if (Array.isArray(node)) return node.map(find).find(Boolean) ?? null
    if (!isValidElement<Partial<Answers> & { children?: ReactNode }>(node)) return null
    const { onAccept, onRefuse, children } = node.props
    return onAccept && onRefuse ? { onAccept, onRefuse } : find(children)
  }
  const open = app.layers.state.layers.filter(({ leaving }) => !leaving)
  return open.map(({ render }) => find(render())).find(Boolean) ?? null
}
interface Answers {
  onAccept(): void
  onRefuse(): void
}
const rings = () =>
  app.phone.audio.players.some(({ source, disposed }) => source.includes('ring') && !disposed)

/**
 * The record of the last call in both chats: the user's from the store, the other party's as the service has told it.
 */
async function lastRecord() {
  const { imManager } = await import('~/im/connection/IMManager')
  const { parseImMessage } = await import('~/im/decode/parseImMessage')
  const [newest] = (await imManager.getHistoryMessages(String(ids.her))) ?? []
  return newest ? parseImMessage(newest).content : null
}

test('a call rings, is taken, and ends for both when the other side hangs up', async () => {
  const callId = await ring()
  const { onAccept } = await soon(() => invitation() ?? expect.fail())
  expect(rings()).toBe(true)
  onAccept()
  await soon(() => expect(app.pageStack.top?.path).toBe('/phone-call'))
  expect([invitation(), rings()]).toEqual([null, false])

  const call = await takeCall()
  expect([ongoing(callId).acceptedAt, app.phone.rtc.microphoneOn]).toEqual([expect.any(Number), true])
  const bill = await ask('hangUp', { callId, duration: 0 })
  await soon(() =>
    expect(call.state).toMatchObject({ phase: 'ended', endInfo: { message: '对方已挂断，通话结束' } }),
  )
  expect(app.phone.rtc.microphoneOn).toBe(false)
  const { duration, totalBeans, billUserId } = bill
  await soon(async () =>
    expect(await lastRecord()).toMatchObject({ callId, duration, totalBeans, billUserId, presentCash: '' }),
  )
})

test('a missed call is news until the user looks at their calls, also when they have done so before', async () => {
  const { callRecordList } = await import('~/call/records/CallRecordListNotifier')
  const { conversationList } = await import('~/im/conversations/ConversationListNotifier')
  const hasNews = async () => {
    await conversationList().loadChatHome()
    return conversationList().state.callRecordDot
  }
  await callRecordList().load()
  expect(await hasNews()).toBe(false)
  const callId = await ring()
  await soon(() => expect(invitation()).toBeTruthy())
  await ask('cancel', { callId, cancelType: 'NORMAL' })
  await soon(async () => expect(await lastRecord()).toMatchObject({ callId, type: 'CANCEL' }))
  expect(await hasNews()).toBe(true)
  await callRecordList().addNewest()
  expect(callRecordList().state.items[0]).toMatchObject({ friendId: ids.her, callLogType: '未接来电' })
  expect(await hasNews()).toBe(false)
})

test('a call is in sight until it ends: on its page, or in a small window over the others', async () => {
  const { CallFloatWindow } = await import('~/call/floating/CallFloatWindow')
  const { openPhoneCall } = await import('~/call/public')
  const toast = vi.spyOn(app.toastQueue, 'enqueue')
  const hasWindow = () =>
    app.layers.state.layers.some(({ leaving, render }) => {
      const view = render()
      return !leaving && isValidElement(view) && view.type === CallFloatWindow
    })
  const callId = await ring()
  const { onAccept } = await soon(() => invitation() ?? expect.fail())
  onAccept()
  await soon(() => expect(app.pageStack.top?.path).toBe('/phone-call'))
  await takeCall()

  expect(hasWindow()).toBe(false)
  app.pageStack.pop()
  expect(hasWindow()).toBe(true)
  openPhoneCall()
  expect(hasWindow()).toBe(false)
  void app.pageStack.push('/settings')
  expect(hasWindow()).toBe(true)
  openPhoneCall()
  const paths = () => app.pageStack.pages.map(({ path }) => path)
  expect([hasWindow(), paths()]).toEqual([false, ['/', '/settings', '/phone-call']])
  void app.pageStack.push('/recharge')
  await ask('hangUp', { callId, duration: 0 })
  await soon(() => expect(toast).toHaveBeenCalledWith('对方已挂断，通话结束', expect.anything()))
  expect([hasWindow(), paths()]).toEqual([false, ['/', '/settings', '/recharge']])

  // The user buys coins on the call's page while the call is cut. The page stays until that is done.
  const { showRechargeFastBottomSheet } = await import('~/wallet/public')
  const cut = await ring()
  const second = await soon(() => invitation() ?? expect.fail())
  second.onAccept()
  await soon(() => expect(app.pageStack.top?.path).toBe('/phone-call'))
  const bought = showRechargeFastBottomSheet()
  await soon(() => expect(app.layers.state.layers.some(({ leaving }) => !leaving)).toBe(true))
  await ask('cancel', { callId: cut, cancelType: 'NORMAL' })
  await soon(async () => expect((await myCall()).state.phase).toBe('ended'))
  expect(app.pageStack.top?.path).toBe('/phone-call')
  app.pageStack.back()
  await bought
  expect(app.pageStack.top?.path).toBe('/recharge')

  const unanswered = await ring()
  const next = await soon(() => invitation() ?? expect.fail())
  next.onAccept()
  await soon(() => expect(app.pageStack.top?.path).toBe('/phone-call'))
  app.pageStack.go('/')
  await soon(() => expect(ongoing(unanswered).result).toBe('refused'))
})

test('the ring ends when the caller gives up, and when the user refuses or cannot be heard', async () => {
  const callId = await ring()
  await soon(() => expect(invitation()).toBeTruthy())
  await ask('cancel', { callId, cancelType: 'NORMAL' })
  await soon(() => expect([invitation(), rings()]).toEqual([null, false]))
  await soon(async () => expect(await lastRecord()).toMatchObject({ callId, type: 'CANCEL' }))

  const next = await ring()
  const { onRefuse } = await soon(() => invitation() ?? expect.fail())
  onRefuse()
  await soon(() => expect(ongoing(next).result).toBe('refused'))
  expect([invitation(), rings()]).toEqual([null, false])

  // Without a microphone the call can't be taken, and the caller doesn't have to wait.
  app.phone.permissions.table.microphone = 'permanentlyDenied'
  const last = await ring()
  const { onAccept } = await soon(() => invitation() ?? expect.fail())
  onAccept()
  await soon(() => expect(ongoing(last).result).toBe('refused'))
  delete app.phone.permissions.table.microphone
  for (const { id } of app.layers.state.layers) app.layers.close(id)
})

test('a call whose card or small window fails ends, since nobody could end it', async () => {
  // The notice of a message may be there too.
  const failShown = () => {
    for (const { id } of app.layers.state.layers) app.layers.fail(id)
  }
  const refused = await ring()
  await soon(() => expect(invitation()).toBeTruthy())
  failShown()
  await soon(() => expect(ongoing(refused).result).toBe('refused'))
  expect([invitation(), rings()]).toEqual([null, false])

  const callId = await ring()
  const { onAccept } = await soon(() => invitation() ?? expect.fail())
  onAccept()
  await soon(() => expect(app.pageStack.top?.path).toBe('/phone-call'))
  const call = await takeCall()
  app.pageStack.pop()
  failShown()
  expect([call.state.phase, app.phone.rtc.microphoneOn]).toEqual(['ended', false])
  await soon(() => expect(ongoing(callId).result).toBe('finished'))
})

test('a call rings on when the page is loaded anew; the chat remembers one that was given up meanwhile', async () => {
  const callId = await ring()
  await soon(() => expect(invitation()).toBeTruthy())
  app = await startTheApp(service, app.phone)
  const { onRefuse } = await soon(() => invitation() ?? expect.fail())
  onRefuse()
  await soon(() => expect(ongoing(callId).result).toBe('refused'))

  const next = await ring()
  await soon(() => expect(invitation()).toBeTruthy())
  app.phone.im?.disconnect({ receivePush: false })
  await ask('cancel', { callId: next, cancelType: 'NORMAL' })
  app = await startTheApp(service, app.phone)
  await soon(async () => expect(await lastRecord()).toMatchObject({ callId: next, type: 'CANCEL' }))
  const { unansweredCalls } = await import('~/call/incoming/unansweredCalls')
  expect([invitation(), await unansweredCalls.ringing()]).toEqual([null, []])
})

test('whoever blocks the person whom they talk to hangs up with that, and does not wait for the service', async () => {
  const { setBlack } = await import('~/profile/public')
  const talk = async () => {
    const callId = await ring()
    await soon(() => expect(invitation()).toBeTruthy())
    const call = await takeCall()
    expect([call.state.phase, app.phone.rtc.microphoneOn]).toEqual(['accepted', true])
    return { call, callId }
  }
  const { call, callId } = await talk()
  await setBlack(10_001, true)
  expect(call.state.phase, 'somebody else was blocked').toBe('accepted')
  service.faults.next('social/friend/relation/black', { code: 400 })
  await expect(setBlack(ids.her, true)).rejects.toThrow()
  expect([call.state.phase, app.phone.rtc.microphoneOn]).toEqual(['ended', false])
  await soon(() => expect(ongoing(callId).result).toBe('finished'))

  // She blocks him on another device, where no call could be hung up.
  const { callId: next } = await talk()
  await her.call('social/friend/relation/black', { friendId: ids.him })
  expect(ongoing(next).result).toBe('finished')
  await soon(() => expect(call.state.phase).toBe('ended'))
  await her.call('social/friend/relation/recover', { friendId: ids.him })
})

test('a logout ends the call at the service too', async () => {
  const { logout } = await import('~/account/session/logout')
  const callId = await ring()
  await soon(() => expect(invitation()).toBeTruthy())
  const call = await takeCall()
  await logout()
  expect([ongoing(callId).result, call.state.phase, app.phone.rtc.microphoneOn]).toEqual([
    ...['finished', 'ended', false],
  ])
})

test('somebody who has begun to ring before the login is heard after it', async () => {
  const { logout } = await import('~/account/session/logout')
  await logout()
  const callId = await ring()
  await enterApp(app, HIM)
  await soon(() => expect(invitation()).toBeTruthy())
  await ask('cancel', { callId, cancelType: 'NORMAL' })
  await soon(() => expect(invitation()).toBeNull())
})

test('what a stranger says of calls does nothing', async () => {
  const callId = await ring()
  await soon(() => expect(invitation()).toBeTruthy())
  const { eventBus } = await import('~/im/events/eventBus')
  const heard: string[] = []
  eventBus.subscribe('privateMessage', ({ summary }) => heard.push(summary))
  const stranger = service.world.personByPhone('13800000003') ?? expect.fail()
  for (const eventCode of ['NetCallCancel', 'NetCallReceive']) {
    const event = { msgId: eventCode, msgType: 'Event', data: { eventCode, context: { callId } } }
    const content = { kind: 'custom', objectName: 'VT:NetCall', fields: { data: [event] } } as const
    service.world.im.send({ from: stranger.id, to: ids.him, content })
  }
  service.world.im.send({ from: stranger.id, to: ids.him, content: '在吗' })
  await soon(() => expect(heard).toContain('在吗'))
  expect(invitation()).toBeTruthy()
  await ask('cancel', { callId, cancelType: 'NORMAL' })
  await soon(() => expect(invitation()).toBeNull())
})

test('the user calls: the other side refuses, or the user pays for the time', async () => {
  const { createCall } = await import('~/call/placing/createCall')
  const { NetCallPrice } = await import('~/call/models/NetCallPriceInfo')
  const place = () =>
    createCall(
      NetCallPrice.make({ action: 'Call', callType: 'Video' }),
      { userId: ids.her, source: 'Chat', media: 'Video' },
      new AbortController().signal,
    )
  const call = await myCall()
  await place()
  expect([call.state.phase, app.pageStack.top?.path]).toEqual(['calling', '/phone-call'])
  await ask('refuse', { callId: call.state.callInfo?.callId })
  await soon(() => expect(call.state.endInfo).toEqual({ message: '对方已拒绝' }))

  const { ledger } = service.world
  const before = ledger.coinsOf(ids.him)
  await place()
  const callId = call.state.callInfo?.callId ?? 0
  await ask('accept', { callId })
  await soon(() => expect(call.state.phase).toBe('accepted'))
  connect(callId)
  await call.hangUp()
  const paid = before - ledger.coinsOf(ids.him)
  expect(paid).toBeGreaterThan(0)
  expect(await lastRecord()).toMatchObject({
    totalBeans: paid,
    billUserId: ids.him,
    type: 'CONMMUNICATION_FINISH',
  })
})

test.each(['person', 'companion'])('two taps on the call to a %s show its price once', async (kind) => {
  const { startCallWithPriceSheet } = await import('~/call/public')
  const companion = [...service.world.people.values()].find(({ kind }) => kind === 'ai')
  const userId = kind === 'person' ? ids.her : (companion?.id ?? 0)
  const prices = () => app.layers.state.layers.filter(({ level, leaving }) => level === 'dialog' && !leaving)
  // The browser says one after the other whether another window is in a call. New messages ask that too.
  const answers: (() => void)[] = []
  const isTaken = vi
    .spyOn(app.phone.turns, 'isTaken')
    .mockImplementation(() => new Promise((answer) => answers.push(() => answer(false))))
  let over = 0
  const tap = () => startCallWithPriceSheet({ userId, source: 'Chat', media: 'Video' }).finally(() => over++)
  const taps = [tap(), tap()]
  await soon(() => {
    answers.shift()?.()
    expect(prices()).toHaveLength(1)
  })
  for (const answer of answers) answer()
  await soon(() => expect([over, prices().length]).toEqual([1, 1]))
  for (const { id } of prices()) app.layers.close(id)
  expect(await Promise.all(taps)).toEqual([false, false])
  isTaken.mockRestore()
})

test('the user sets whether calls may come; a change that the service has not taken is not shown', async () => {
  const { FeeSettingsNotifier } = await import('~/call/fees/FeeSettingsNotifier')
  const fees = new FeeSettingsNotifier(new AbortController().signal)
  service.faults.next('social/user/message/settings', { broken: 'lost' })
  await fees.refresh()
  expect(fees.state.phase).toBe('error')
  await fees.refresh()
  expect(fees.state.data?.voiceAnswer).toBe(true)

  service.faults.next('social/user/message/updateSettings', { code: 400 })
  await expect(fees.save('voiceAnswer', false)).rejects.toThrow()
  expect(fees.state.data?.voiceAnswer).toBe(true)
  await fees.save('voiceAnswer', false)
  expect(fees.state.data?.voiceAnswer).toBe(false)
  expect(await ask('create', { friendId: ids.him, callType: 'Voice' })).toBeNull()
  await fees.save('voiceAnswer', true)
})
