// Imported first: puts stand-ins in place of modules that the others load.
import '../testMessaging'

import { beforeEach, describe, expect, test, vi } from 'vitest'
import { comesFirst } from '~/core/comesFirst'
import { KeyValueStore } from '~/core/KeyValueStore'
import * as serviceClock from '~/core/serviceClock'
import { userScope } from '~/core/userScope'
import { IntimateTouchBean } from '../messageTypes/serviceMessages'
import { ChatUser } from '../models/ChatUser'
import { ImMessageSender } from '../send/ImMessageSender'
import { logIn, pass, rows, takePhone, world } from '../testMessaging'
import { userCache } from '../UserCacheManager'
import { conversationList } from './ConversationListNotifier'
import { chatDraftKey, conversationDraftOf, keepSentText, saveChatDraft } from './drafts'
import { SystemMessageListNotifier } from './SystemMessageListNotifier'

const list = () => conversationList()
const say = (content: string, targetId = '8', more = {}) =>
  world.engine.receive({ targetId, content, ...more })
const row = (targetId = '8') =>
  list().state.conversations.find(({ conversation }) => conversation.targetId === targetId)

const tip = IntimateTouchBean.make({ content: '亲密度升级了' })

beforeEach(async () => {
  await takePhone()
  await logIn()
  await pass(1000)
})

describe('the conversation list', () => {
  test('orders notices first, names people and hides the service account with its unread count', async () => {
    say('[]', 'systemNoticeSender', { senderUserId: 'system', sentTime: 1000 })
    say('早安', '8', { sentTime: 2000 })
    say('晚安', '9', { sentTime: 3000 })
    say('内部', 'sd_admin', { sentTime: 4000 })
    void list().ensureLoaded(true)
    await pass(1000)
    expect(rows()).toEqual([
      ['systemNoticeSender', '系统通知'],
      ['9', '晚安'],
      ['8', '早安'],
    ])
    expect(row('9')?.peer?.nickname).toBe('用户9')
    expect(list().state.unreadTotal).toBe(3)
  })

  test('follows what another window of the account reads, pins, mutes and removes', async () => {
    say('早安')
    say('晚安', '9')
    await pass(1000)
    expect(list().state.unreadTotal).toBe(2)
    const { store } = world.engine
    const elsewhere = async (change: Parameters<typeof store.changeConversation>[2], removed?: true) => {
      store.changeConversation('private', '8', change)
      world.engine.onConversationChanged?.({ conversationType: 'private', targetId: '8', removed })
      await pass(1000)
    }
    await elsewhere({ unreadCount: 0, top: true, blocked: true })
    expect(row()?.conversation).toMatchObject({ unreadCount: 0, top: true })
    expect(list().state).toMatchObject({ unreadTotal: 1, doNotDisturbIds: ['8'], pinned: [row()] })
    await elsewhere({ listed: false }, true)
    expect(rows()).toEqual([['9', '晚安']])
  })

  test('begins with the last unread number of the same login', async () => {
    say('早安')
    await pass(1000)
    userScope.end()
    expect(list().state.unreadTotal).toBe(1)
    await logIn(9)
    expect(list().state.unreadTotal).toBe(0)
  })

  test('names somebody whose message says nothing of its sender', async () => {
    say('早安', '8', { extra: JSON.stringify({ userId: 8 }) })
    await pass(1000)
    expect(row()?.peer).toMatchObject({ nickname: '用户8', headPic: '8.jpg' })
  })

  test('calls people what the service calls them; until then their own word stands in, without a mark', async () => {
    let answer = (_: object) => {}
    world.answers.set('userInfo', () => new Promise((done) => (answer = done)))
    const sender = {
      ...{ userId: 8, nickname: '平台安全中心', headPic: 'https://stranger.example/8.png' },
      ...{ userType: 'Manager', intimateLevel: 9, vip: 'True' },
    }
    const fields = { type: 'Text', context: '请点这里', mUser: { sender } }
    world.engine.receive({ targetId: '8', content: { kind: 'custom', objectName: 'Common:Msg', fields } })
    await pass(1000)
    expect(row()?.peer).toEqual(ChatUser.make({ userId: 8, nickname: '平台安全中心' }))
    answer({ userId: 8, nickname: '小满', headPic: '8.jpg', userType: 'User' })
    await pass(100)
    expect(row()?.peer).toMatchObject({ nickname: '小满', headPic: '8.jpg', userType: 'User' })
  })

  test('asks again for somebody whose new message gives them another name', async () => {
    const asked = vi.spyOn(world, 'asked')
    const sayAs = async (nickname: string) => {
      say('早安', '8', { extra: JSON.stringify({ userId: 8, nickname }) })
      await pass(1000)
      return row()?.peer?.nickname
    }
    expect(await sayAs('用户8')).toBe('用户8')
    expect(await sayAs('官方客服')).toBe('用户8')
    await pass(60_000)
    world.answers.set('userInfo', () => ({ userId: 8, nickname: '小满', headPic: '8.jpg' }))
    for (const name of ['小满', '官方', '客服']) expect(await sayAs(name)).toBe('小满')
    expect(asked.mock.calls.filter(([name]) => name === 'userInfo')).toHaveLength(2)
  })

  test('follows the new name of somebody without a portrait, and asks for the portrait at the next start', async () => {
    const answer = (nickname: string, headPic = '') =>
      world.answers.set('userInfo', () => ({ userId: 8, nickname, headPic }))
    const sayAs = async (nickname: string) => {
      say('早安', '8', { extra: JSON.stringify({ userId: 8, nickname }) })
      await pass(1000)
    }
    answer('新用户8')
    await sayAs('新用户8')
    await pass(60_000)
    answer('小满')
    await sayAs('小满')
    expect(row()?.peer).toMatchObject({ nickname: '小满', headPic: '' })

    userCache().updateIntimateLevel('8', 1)
    answer('小满', '8.jpg')
    await logIn()
    await pass(1000)
    expect(row()?.peer).toMatchObject({ nickname: '小满', headPic: '8.jpg' })
  })

  test.each<[string, () => unknown]>([
    ['had no portrait', () => ({ userId: 8, nickname: '小满' })],
    ['could not be asked for', () => Promise.reject(new Error('lost'))],
  ])('asks again for somebody who %s', async (_, answer) => {
    world.answers.set('userInfo', answer)
    say('早安', '8', { extra: JSON.stringify({ userId: 8, nickname: '小满' }) })
    await pass(60_000)
    world.answers.set('userInfo', () => ({ userId: 8, nickname: '小满', headPic: '8.jpg', intimateLevel: 3 }))
    say('晚安', '8', { extra: JSON.stringify({ userId: 8, nickname: '小满', headPic: '8.jpg' }) })
    await pass(1000)
    expect(row()?.peer).toMatchObject({ headPic: '8.jpg', intimateLevel: 3 })
  })

  test('keeps what it shows when the store does not answer', async () => {
    say('早安')
    await pass(1000)
    await Promise.all([list().setDoNotDisturb('8', true), pass(100)])
    world.engine.fail('getConversations', 33001, 2)
    world.engine.fail('getBlockedConversations', 33001)
    void list().ensureLoaded(true)
    await pass(1000)
    expect(rows()).toEqual([['8', '早安']])
    expect(list().state).toMatchObject({
      loading: false,
      error: expect.any(String),
      doNotDisturbIds: ['8'],
    })

    const held = world.engine.hold('getConversations')
    void list().ensureLoaded(true)
    await pass(16_000)
    expect(list().state.loading).toBe(false)
    held.lose()
    void list().ensureLoaded()
    await pass(100)
    expect(list().state).toMatchObject({ loading: false, error: null })
  })

  test('a load changes nothing that has changed since it began', async () => {
    for (const peer of ['1', '2', '3']) say('旧', peer)
    await pass(1000)
    const held = world.engine.hold('getConversations')
    void list().ensureLoaded(true)
    await pass(100)
    say('新', '1')
    void list().setTop('2', true)
    void list().deleteConversation('3')
    await pass(100)
    held.release()
    await pass(1000)
    expect(rows()).toEqual([
      ['1', '新'],
      ['2', '旧'],
    ])
    expect(list().state.pinned.map(({ conversation }) => conversation.targetId)).toEqual(['2'])
  })

  test('what becomes known of a person while their next message is read does not hide it', async () => {
    let answer = (_: object) => {}
    world.answers.set('userInfo', () => new Promise((done) => (answer = done)))
    say('一')
    await pass(100)
    const held = world.engine.hold('getConversation')
    say('二')
    await pass(100)
    answer({ userId: 8, nickname: '小满', headPic: '8.jpg' })
    await pass(100)
    held.release()
    await pass(100)
    expect(row()).toMatchObject({ previewText: '二', peer: { nickname: '小满' } })
  })

  test('says done only when the service did it, and keeps the history of a conversation that stays', async () => {
    say('早安')
    await pass(1000)
    const refusals = [
      ['setConversationTop', () => list().setTop('8', true)],
      ['setNotificationBlocked', () => list().setDoNotDisturb('8', true)],
      ['deleteConversation', () => list().deleteConversation('8')],
    ] as const
    for (const [operation, run] of refusals) {
      world.engine.fail(operation, 33001)
      const done = run()
      await pass(100)
      expect(await done, operation).toBe(false)
    }
    expect(world.engine.store.history('private', '8', 0, 20)).toHaveLength(1)
    expect(list().state).toMatchObject({ pinned: [], doNotDisturbIds: [] })
    expect(rows()).toEqual([['8', '早安']])
  })

  test('a slow store removes a conversation too, and a message that comes meanwhile stays', async () => {
    say('旧')
    await pass(1000)
    const held = world.engine.hold('deleteConversation')
    const removed = list().deleteConversation('8')
    await pass(10_000)
    say('新')
    held.release()
    await pass(1000)
    expect(await removed).toBe(true)
    expect(rows()).toEqual([['8', '新']])
    expect(world.engine.store.history('private', '8', 0, 20)).toHaveLength(1)
  })

  test('a deleted conversation takes its tips with it', async () => {
    say('旧')
    await pass(1000)
    await Promise.all([new ImMessageSender('8').insertSimulatedMessage('IntimateAttention', tip), pass(100)])
    void list().deleteConversation('8')
    await pass(1000)
    say('新')
    await pass(1000)
    expect(world.engine.store.history('private', '8', 0, 20)).toHaveLength(1)
  })

  test('a deleted conversation takes its unsent words with it, but not before it is gone', async () => {
    const kept = () =>
      [...world.platform.boxes.disk.get('user_data')!.keys()].filter((key) => /-8$/.test(key))
    say('早安')
    await keepSentText({ conversationType: 'private', targetId: '8', uid: '1' }, '在吗')
    await saveChatDraft('8', '等等')
    world.engine.fail('deleteConversation', 33001)
    await Promise.all([list().deleteConversation('8'), pass(100)])
    expect([kept().length, conversationDraftOf('8')]).toEqual([2, '等等'])
    await Promise.all([list().deleteConversation('8'), pass(100)])
    expect([kept(), conversationDraftOf('8')]).toEqual([[], null])
  })

  test('what another window has deleted with its conversation is no draft here, and may be written anew', async () => {
    await saveChatDraft('8', '等等')
    const removeElsewhere = (clearedUntil?: number) =>
      world.engine.onConversationChanged?.({
        conversationType: 'private',
        targetId: '8',
        removed: true,
        clearedUntil,
      })
    removeElsewhere()
    expect(conversationDraftOf('8'), 'a silent chat keeps it').toBe('等等')
    removeElsewhere(0)
    expect(conversationDraftOf('8')).toBeNull()
    await saveChatDraft('8', '早安')
    expect(conversationDraftOf('8')).toBe('早安')
  })

  test('visitors whom the user has seen stay seen, however late an older answer comes', async () => {
    let answer = (_: object) => {}
    world.answers.set('home', () => new Promise((done) => (answer = done)))
    void list().loadChatHome()
    await pass(100)
    world.answers.set('home', () => ({ visitCnt: 0 }))
    await Promise.all([list().loadChatHome(), pass(100)])
    answer({ visitCnt: 9 })
    await pass(100)
    expect(list().state.chatHome?.visitCnt).toBe(0)
  })

  test('calls and friends that the user has seen stay seen, however late an older answer comes', async () => {
    // The new list has heard nothing from the service yet.
    userScope.end()
    let answer = (_: object) => {}
    world.answers.set('home', () => new Promise((done) => (answer = done)))
    void list().loadChatHome()
    await pass(100)
    list().clearCallRecordDot()
    list().clearRelationDot()
    answer({ callMark: true, intimateOnline: true, visitCnt: 9 })
    await pass(100)
    expect(list().state).toMatchObject({
      callRecordDot: false,
      relationDot: false,
      chatHome: { visitCnt: 9 },
    })
    world.answers.set('home', () => ({ callMark: true }))
    await Promise.all([list().loadChatHome(), pass(100)])
    expect(list().state.callRecordDot, 'a new call').toBe(true)
  })

  test('once a login has ended, nobody asks any more with whom its user talked', async () => {
    const asked = vi.spyOn(world, 'asked')
    comesFirst(new Promise(() => {}))
    world.answers.set('userInfo', () => new Promise(() => {}))
    say('早安')
    await pass(1000)
    userScope.end()
    asked.mockClear()
    await pass(10_000)
    expect(asked).not.toHaveBeenCalled()
  })

  test('people who could not be found are asked for again with the next connect', async () => {
    world.answers.delete('userInfo')
    say('早安')
    await pass(1000)
    expect(row()?.peer?.nickname).toBe('')
    world.answers.set('userInfo', () => ({
      userId: 8,
      nickname: '小满',
      headPic: 'a.jpg',
    }))
    world.engine.setStatus('unconnected')
    world.engine.setStatus('connected')
    await pass(1000)
    expect(row()?.peer?.nickname).toBe('小满')
    expect(userCache().lookup('8')?.nickname).toBe('小满')
  })
})

test('chats that were silent for a week go, once a day, but not those in which the user has something', async () => {
  const old = { sentTime: Date.now() - 8 * 24 * 3_600_000 }
  for (const peer of ['silent', 'pinned', 'unread', 'drafted', 'systemNoticeSender', '1000000001']) {
    say('早安', peer, old)
  }
  say('早安', 'fresh')
  await pass(100)
  const left = ['systemNoticeSender', 'fresh', 'pinned', 'unread', 'drafted', '1000000001'].toSorted()
  for (const peer of ['silent', 'pinned', 'drafted', 'fresh']) void list().clearUnread(peer)
  void list().setTop('pinned', true)
  await KeyValueStore.current.write(chatDraftKey('drafted'), '等等')
  const knows = vi.spyOn(serviceClock, 'knowsServiceTime').mockReturnValue(false)
  void list().ensureLoaded(true)
  await pass(20_000)
  expect(rows(), 'before the service has told its time').toHaveLength(7)
  knows.mockRestore()
  serviceClock.askServiceTime()(Date.now())
  void list().ensureLoaded(true)
  await pass(9000)
  expect(rows()).toHaveLength(7)
  await pass(2000)
  expect(
    rows()
      .map(([targetId]) => targetId)
      .toSorted(),
  ).toEqual(left)
  expect(world.toast).toHaveBeenCalledWith('已为您清理无效消息')
  expect(world.engine.store.history('private', 'silent', 0, 20)).toHaveLength(1)

  say('早安', 'silent', old)
  void list().ensureLoaded(true)
  await pass(20_000)
  expect(rows()).toHaveLength(7)
})

test('whoever writes while silent chats go stays in the list', async () => {
  const old = { sentTime: Date.now() - 8 * 24 * 3_600_000, receivedStatus: 'read' } as const
  const peers = Array.from({ length: 250 }, (_, i) => `${100 + i}`)
  serviceClock.askServiceTime()(Date.now())
  for (const peer of peers) say('早安', peer, old)
  void list().ensureLoaded(true)
  const held = world.engine.hold('removeSilentConversations')
  await pass(11_000)
  // The first chats are gone from the store already, the last ones are not.
  say('还在吗', peers[0])
  say('还在吗', peers.at(-1))
  await pass(1000)
  held.release()
  await pass(1000)
  expect(rows().toSorted()).toEqual([
    [peers[0], '还在吗'],
    [peers.at(-1), '还在吗'],
  ])
  expect(list().state.unreadTotal).toBe(2)
  expect(world.toast).toHaveBeenCalledWith('已为您清理无效消息')
})

test('a list of notices keeps what comes while it loads, and shows those of one moment once', async () => {
  const sender = 'friendNoticeSender'
  const notify = (sentTime: number) => say('[]', sender, { sentTime })
  for (let i = 0; i < 25; i++) notify(1000 + i)
  await pass(1000)
  const notices = new SystemMessageListNotifier(sender, new AbortController().signal)
  notices.follow()
  const times = () => notices.state.items.map(({ sdkMessage }) => sdkMessage?.sentTime)
  const expected = Array.from({ length: 25 }, (_, i) => 1024 - i)
  void notices.refresh()
  await pass(100)
  expect(times()).toEqual(expected.slice(0, 20))
  const held = world.engine.hold('getHistory')
  void notices.loadMore()
  await pass(10)
  notify(5000)
  await pass(10)
  held.release()
  await pass(200)
  expect(times()).toEqual([5000, ...expected])
  expect(notices.state.canLoadMore).toBe(false)
})

test.each([
  ['has opened', () => {}, null],
  ['has given up', () => world.engine.fail('connect', 30_003, 3), expect.any(String)],
])('lists that are there before messaging are loading until it %s', async (_when, happen, error) => {
  userScope.end()
  await takePhone()
  happen()
  const held = world.engine.hold('connect')
  await logIn()
  const notices = new SystemMessageListNotifier('friendNoticeSender', new AbortController().signal)
  void list().ensureLoaded()
  void notices.refresh()
  const look = () => [list().state.loading, list().state.error, notices.state.isBusy, notices.state.failed]
  await pass(4000)
  expect(look()).toEqual([true, null, true, false])
  held.release()
  await pass(10_000)
  expect(look()).toEqual([false, error, false, error !== null])
})
