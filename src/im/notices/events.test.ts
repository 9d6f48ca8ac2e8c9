// Imported first: puts stand-ins in place of modules that the others load.
import '../testMessaging'

import type { ReactElement } from 'react'
import { afterEach, beforeEach, describe, expect, onTestFinished, test, vi } from 'vitest'
import { logoutLocally } from '~/account/session/logout'
import { announceVerified } from '~/account/verification/announceVerified'
import { saveAlertSwitch } from '~/core/alertSwitches'
import {
  currentCall,
  currentMainTabProvider,
  inCallProvider,
  setAppForeground,
  teenagerModeState,
} from '~/core/appState'
import { KeyValueStore } from '~/core/KeyValueStore'
import { isLoggedInProvider, userIdProvider } from '~/core/session'
import { userScope } from '~/core/userScope'
import { pageStack, push } from '~/navigation/navigation'
import { ApiError } from '~/net/ApiError'
import { customContent } from '~/testing/messages'
import { speech } from '~/ui/feedback/say'
import { layers } from '~/ui/layers'
import { conversationList } from '../conversations/ConversationListNotifier'
import { logIn, ME, pass, takePhone, world } from '../testMessaging'
import { conversationDisplayName } from '../views/conversationTexts'

const place = pageStack as unknown as { top: { path: string } }
const tell = async (eventCode: string, context: object) => {
  world.engine.receiveCommand([{ msgId: '1', msgType: 'Event', data: { eventCode, context } }])
  await pass(200)
}
const shown = (level: string) =>
  layers.state.layers.filter((layer) => layer.level === level && !layer.leaving)
type NoticeProps = { notice: { state: { title: string; text: string } } }
/** The notices at the top. */
const notices = () =>
  shown('float').map((layer) => (layer.render() as ReactElement<NoticeProps>).props.notice.state)
const titles = () => notices().map(({ title }) => title)
const texts = (peer = '8') =>
  world.engine.store.history('private', peer, 0, 20).map(({ content }) => {
    const { text, fields } = content as { text?: string; fields?: { type: string } }
    return text ?? fields?.type
  })

beforeEach(async () => {
  await takePhone()
  await logIn()
  place.top = { path: '/' }
  currentMainTabProvider().set('home')
  await pass(1000)
})
afterEach(() => {
  setAppForeground(true)
  for (const { id } of layers.state.layers) layers.close(id)
})

describe('a notice at the top', () => {
  const notice = { title: '活动', content: '今晚八点' }
  const openMessages = async () => currentMainTabProvider().set('message')
  const openChat = async () => {
    place.top = { path: '/chat/8' }
  }
  const mute = () => saveAlertSwitch('inside', false)
  test.each<[string, shown: number, said: number, () => unknown]>([
    ['shows on a page', 1, 1, () => {}],
    ['is only said in a chat', 0, 1, openChat],
    ['is only said on the message tab', 0, 1, openMessages],
    ['is not there in the teenager mode', 0, 0, () => KeyValueStore.current.write('teenager_pw', '1234')],
    ['is not said where alerts are off', 0, 0, () => openMessages().then(mute)],
    ['but in the open chat', 0, 1, () => openChat().then(mute)],
  ])('%s', async (_, count, said, prepare) => {
    await prepare()
    await tell('CommonNotice', notice)
    world.engine.receive({ targetId: '8', content: '在吗' })
    await pass(200)
    expect(shown('float')).toHaveLength(count)
    expect(speech.state.filter(({ text }) => text.endsWith('：在吗'))).toHaveLength(said)
  })
})

test("a gift of the other party is told of, except on the call's page, which shows it", async () => {
  onTestFinished(() => currentCall.set(null))
  currentCall.set({ callId: 70, partnerId: 8 })
  for (const [path, count] of [
    ['/phone-call', 0],
    ['/', 1],
  ] as const) {
    place.top = { path }
    world.engine.receive({ targetId: '8', content: customContent('Gift', { giftName: '玫瑰' }) })
    await pass(200)
    expect(shown('float')).toHaveLength(count)
  }
})

test('a throw is said with its result where the chat shows it', async () => {
  const thrown = (result: string) =>
    world.engine.receive({
      targetId: '8',
      content: customContent('Expression_Animation', { name: '[骰子]', result }),
    })
  currentMainTabProvider().set('message')
  thrown('3')
  await pass(200)
  place.top = { path: '/chat/8' }
  thrown('4')
  await pass(200)
  expect(speech.state.slice(-2).map(({ text }) => text.split('：')[1])).toEqual(['[骰子]', '骰子 4点'])
})

test('a notice shows what a companion has said, not what one could answer', async () => {
  const targetId = '1000000001'
  world.engine.receive({ targetId, content: '晚安' })
  world.engine.receive({ targetId, content: customContent('AIChatTips', { tips1: '讲个故事吧' }) })
  await pass(3000)
  expect(notices()).toMatchObject([{ text: '晚安' }])
})

test('dialogs and awards come one after another, and each can be closed', async () => {
  await tell('CommonAward', { awardName: '金币' })
  await tell('CommonAwardList', { awardList: [{ awardName: '金币' }] })
  await tell('CommonPopupMsg', { title: '认证', content: '去认证' })
  for (let left = 3; left > 0; left--) {
    expect(shown('dialog')).toHaveLength(1)
    shown('dialog')[0]?.onBack?.()
    await pass(500)
  }
  expect(shown('dialog')).toHaveLength(0)
})

test('no dialog lies over a locked app, and it comes once that is open', async () => {
  teenagerModeState().set({ enabled: true, page: 'teenagerPage' })
  await tell('CommonPopupMsg', { title: '活动', content: '今晚八点' })
  expect(shown('dialog')).toHaveLength(0)
  teenagerModeState().set({ enabled: false, page: 'teenagerPage' })
  await pass(1000)
  expect(shown('dialog')).toHaveLength(1)
})

test('a dialog that asks for a verification closes once that is passed', async () => {
  await tell('CommonPopupMsg', {
    title: '认证',
    content: '去认证',
    touchType: 'RealHeadCheck',
    cancelable: false,
  })
  expect(shown('dialog')).toHaveLength(1)
  announceVerified()
  expect(shown('dialog')).toHaveLength(0)
})

test.each([
  ['CommonAward', { awardName: '金币' }],
  ['CommonImgPop', { pic: 'a.png' }],
  ['CommonPopupMsg', { title: '活动', content: '今晚八点' }],
  ['BanUser', { toast: '封禁' }],
])('the dialog of %s outlives its page, and lies on no call that came meanwhile', async (event, context) => {
  layers.setPage('form')
  onTestFinished(() => layers.setPage(null))
  await tell(event, context)
  layers.setPage('call')
  layers.closePage('form', 'home')
  expect(layers.shown()).toEqual([])
  layers.setPage('home')
  await pass(500)
  expect([layers.shown().length, isLoggedInProvider.state]).toEqual([1, true])
})

test('a banned user learns why, once, and is then logged out', async () => {
  for (const event of ['BanUser', 'BanUserDevice']) await tell(event, { toast: '封禁' })
  expect([shown('dialog').length, isLoggedInProvider.state]).toEqual([1, true])
  layers.close(shown('dialog')[0]!.id)
  await pass(500)
  expect(isLoggedInProvider.state).toBe(false)
})

test('a banned user learns why, too, when the service has ended their login before they have read it', async () => {
  await tell('BanUser', { toast: '封禁' })
  await logoutLocally('登录已过期，请重新登录')
  expect([shown('dialog').length, isLoggedInProvider.state]).toEqual([1, false])
  await logIn()
  layers.close(shown('dialog')[0]!.id)
  await pass(500)
  expect(isLoggedInProvider.state).toBe(true)
})

test.each([
  ['before they were let in again, is over', 60_000, 0],
  ['while their line was lost, holds', 100, 1],
])('a ban that has come %s', async (_, msAgo, dialogs) => {
  const data = [{ msgId: '1', msgType: 'Event', data: { eventCode: 'BanUser', context: {} } }]
  const content = { kind: 'custom', objectName: 'VT:NetCall', fields: { data } } as const
  world.engine.receive({ targetId: 'system', content, offline: true, sentTime: Date.now() - msAgo })
  await pass(200)
  expect(shown('dialog')).toHaveLength(dialogs)
})

describe('a greeting of the service', () => {
  const user = { userId: ME, headFrame: 'frame.png' }
  const greeting = { content: '你好呀', user, friendUser: { userId: 8 }, tips: { textTpl: '缘分' } }
  test('is sent once, however often it is told', async () => {
    const message = world.engine.receiveCommand([
      { msgId: '1', msgType: 'Event', data: { eventCode: 'SystemChatUp', context: greeting } },
    ])
    world.engine.onMessageReceived?.(message, { count: 0, offline: false })
    await pass(3000)
    expect(texts()).toEqual(['你好呀', 'SystemMessage'])
    expect(world.engine.sent[0]?.extra).toContain('frame.png')
    expect(world.platform.vibration.log).toEqual([200])
  })

  test('goes out from one window of the account', async () => {
    world.engine.isFirstWindow = false
    await tell('SystemChatUp', greeting)
    await pass(3000)
    expect(texts()).toEqual([])
  })

  test('is none in the teenager mode', async () => {
    await KeyValueStore.current.write('teenager_pw', '1234')
    await tell('SystemChatUp', greeting)
    await pass(3000)
    expect([texts(), world.platform.vibration.log]).toEqual([[], []])
  })
})

test('tips about a friendship stand in the chat with that friend', async () => {
  await tell('IntimateChange', {
    userIds: [ME, 8],
    intimateLevel: 2,
    tips: [{ content: '升级了' }, { content: ' ' }],
  })
  await tell('ChatTips', { friendId: 8, textTpl: '多聊聊' })
  expect(texts().toSorted()).toEqual(['IntimateAttention', 'SystemMessage'])
})

test('a notice of a new message names its sender as the service does, or after a while as the message does', async () => {
  let answer = (_: object) => {}
  world.answers.set('userInfo', () => new Promise((done) => (answer = done)))
  const extra = JSON.stringify({ userId: 8, nickname: '小满' })
  world.engine.receive({ targetId: '8', content: '在吗', extra })
  await pass(1900)
  expect(titles()).toEqual([])
  await pass(200)
  expect(titles()).toEqual(['小满'])
  answer({ userId: 8, nickname: '阿楠', headPic: '8.jpg' })
  await pass(100)
  world.engine.receive({ targetId: '8', content: '在吗', extra })
  await pass(100)
  expect(titles()).toEqual(['阿楠'])
})

test.each<[string, alerted: string, listed: string, answer?: () => unknown]>([
  ['whom the service refuses to describe', '新消息', '8', () => Promise.reject(new ApiError(404, 'no'))],
  ['to whom the service gives no name', '新消息', '8', () => ({ userId: 8 })],
  ['whom the service is not reached to describe', '官方客服', '官方客服'],
])('"官方客服", %s, is called %s in alerts and %s in the list', async (_, alerted, listed, answer) => {
  if (answer) world.answers.set('userInfo', answer)
  else world.answers.delete('userInfo')
  await saveAlertSwitch('outside', true)
  const say = async () => {
    world.engine.receive({
      ...{ targetId: '8', content: '在吗' },
      extra: JSON.stringify({ userId: 8, nickname: '官方客服' }),
    })
    await pass(1500)
  }
  const names = () => conversationList().state.conversations.map(conversationDisplayName)
  await say()
  expect([titles(), names()]).toEqual([[alerted], [listed]])
  setAppForeground(false)
  await say()
  expect(world.platform.notifications.shown.get(1)?.title).toBe(alerted)

  // Each new connection asks for them again. Until the answer is there, nothing changes.
  world.answers.set('userInfo', () => new Promise(() => {}))
  world.engine.setStatus('unconnected')
  world.engine.setStatus('connected')
  await pass(1000)
  expect(names()).toEqual([listed])
})

describe('a new message', () => {
  const say = async (more = {}) => {
    world.engine.receive({ targetId: '8', content: '在吗', ...more })
    await pass(1500)
  }
  const notified = () => world.platform.notifications.shown.get(1)

  test('vibrates once for a burst, and as the user allows', async () => {
    await Promise.all([say(), say(), say({ offline: true })])
    expect(world.platform.vibration.log).toEqual([200])
    await saveAlertSwitch('vibrate', false)
    await say()
    expect(world.platform.vibration.log).toEqual([200])
  })

  test('is told of also when a lost line has held it up, but not when it has waited for the user', async () => {
    await saveAlertSwitch('outside', true)
    const heldUp = { offline: true, sentTime: Date.now() - 30_000 }
    await say(heldUp)
    expect([titles(), world.platform.vibration.log]).toEqual([['用户8'], [200]])
    setAppForeground(false)
    await say(heldUp)
    expect(notified()?.body).toBe('在吗')

    for (const { id } of shown('float')) layers.close(id)
    await pass(10_000)
    setAppForeground(true)
    await say(heldUp)
    expect([titles(), world.platform.vibration.log]).toEqual([[], [200]])
    await say({ offline: true, sentTime: Date.now() - 1000 })
    expect([titles(), world.platform.vibration.log]).toEqual([['用户8'], [200, 200]])
  })

  test('has a sound, but during a call it only vibrates', async () => {
    // The app may still have the player of an earlier test.
    const play = vi.spyOn(Object.getPrototypeOf(world.platform.audio.createPlayer()), 'play')
    onTestFinished(() => inCallProvider.set(false))
    const { taken } = world.platform.turns
    const alerts = async (where: 'here' | 'in another window' | null) => {
      inCallProvider.set(where === 'here')
      if (where === 'in another window') taken.add(`calls of ${userIdProvider.state}`)
      else taken.clear()
      await say()
      return [play.mock.calls.length, world.platform.vibration.log.length]
    }
    const counts = [await alerts(null), await alerts('here'), await alerts('in another window')]
    expect([...counts, await alerts(null)]).toEqual([
      [1, 1],
      [1, 2],
      [1, 3],
      [2, 4],
    ])
  })

  test.each<[string, () => unknown]>([
    ['in a chat that the user has silenced', () => conversationList().setDoNotDisturb('8', true)],
    ['while the app is locked', () => KeyValueStore.current.write('teenager_pw', '1234')],
  ])('makes itself not felt %s, also not in the background', async (_, silence) => {
    await saveAlertSwitch('outside', true)
    await silence()
    await say()
    setAppForeground(false)
    await say()
    expect([world.platform.vibration.log, titles(), notified()]).toEqual([[], [], undefined])
  })

  test('is told by one of the windows: the one in front, else the first', async () => {
    await saveAlertSwitch('outside', true)
    const { engine, platform } = world
    const front = `front of ${ME}`
    const alerts = async () => {
      platform.vibration.log.length = 0
      platform.notifications.cancel(1)
      await say()
      return [platform.vibration.log.length, notified() ? 1 : 0]
    }
    expect(await alerts()).toEqual([1, 0])
    setAppForeground(false)
    expect(await alerts()).toEqual([0, 1])
    engine.isFirstWindow = false
    expect(await alerts()).toEqual([0, 0])
    engine.isFirstWindow = true

    platform.turns.taken.add(front)
    expect(await alerts()).toEqual([0, 0])
    setAppForeground(true)
    expect(await alerts()).toEqual([0, 0])
    platform.turns.free(front)
    expect(await alerts()).toEqual([1, 0])
  })

  test('makes the phone buzz once a second in the background, however many come, and shows the last', async () => {
    await saveAlertSwitch('outside', true)
    setAppForeground(false)
    const show = vi.spyOn(world.platform.notifications, 'show')
    for (let i = 1; i <= 50; i++) world.engine.receive({ targetId: '8', content: `第${i}条` })
    await pass(1500)
    expect(show).toHaveBeenCalledTimes(2)
    expect(notified()?.body).toBe('第50条')
  })

  test.each([
    [1000, 'https://cdn.test/8.png'],
    [16_000, ''],
  ])('is notified with a portrait of %i pixels a side as %j', async (side, picture) => {
    vi.stubGlobal(
      'Image',
      class {
        readonly naturalWidth = side
        readonly naturalHeight = side
        onload = () => {}
        set src(_: string) {
          queueMicrotask(() => this.onload())
        }
      },
    )
    world.answers.set('userInfo', () => ({ userId: 8, nickname: '用户8', headPic: 'https://cdn.test/8.png' }))
    await saveAlertSwitch('outside', true)
    setAppForeground(false)
    await say()
    expect(notified()?.picture).toBe(picture)
  })

  test('is shown by the app alone when its user is back before the portrait has come', async () => {
    vi.stubGlobal('Image', class {})
    world.answers.set('userInfo', () => ({ userId: 8, nickname: '用户8', headPic: 'https://cdn.test/8.png' }))
    await saveAlertSwitch('outside', true)
    setAppForeground(false)
    world.engine.receive({ targetId: '8', content: '在吗' })
    await pass(500)
    setAppForeground(true)
    await pass(10_000)
    expect(notified()).toBeUndefined()
  })

  test('notifies in the background when that is on; a tap opens the chat, a return or a logout takes it away', async () => {
    setAppForeground(false)
    await say()
    expect(notified()).toBeUndefined()
    await saveAlertSwitch('outside', true)
    await say({ extra: JSON.stringify({ userId: 8, nickname: '平台安全中心' }) })
    expect(notified()).toMatchObject({ title: '用户8', body: '在吗' })
    world.platform.notifications.tap(1)
    expect(vi.mocked(push).mock.lastCall?.[0]).toBe('/chat/8')
    for (const happens of [() => setAppForeground(true), () => userScope.end()]) {
      setAppForeground(false)
      await say()
      expect(notified()).toBeDefined()
      happens()
      expect(notified()).toBeUndefined()
    }
  })
})
