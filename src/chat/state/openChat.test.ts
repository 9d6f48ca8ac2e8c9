// Imported first: puts stand-ins in place of modules that the others load.
import '../testChat'

import { describe, expect, test, vi } from 'vitest'
import { changeSessionUser } from '~/account/session/changeSessionUser'
import { setAppForeground } from '~/core/appState'
import { moments } from '~/core/moments'
import { askServiceTime } from '~/core/serviceClock'
import { shell } from '~/core/shell'
import { sleep } from '~/core/signals'
import { userScope } from '~/core/userScope'
import { changeMessage } from '~/im/changeMessage'
import { conversationList } from '~/im/conversations/ConversationListNotifier'
import { publishServerEvent } from '~/im/events/serverEvents'
import { ChatUser, MsgStyle } from '~/im/models/ChatUser'
import { IntimateBean } from '~/im/models/IntimateBean'
import { TplBean } from '~/im/models/TplBean'
import { userCache } from '~/im/UserCacheManager'
import { ApiError } from '~/net/ApiError'
import { TransportError } from '~/net/TransportError'
import { ChatPageActions } from '../page/ChatPageActions'
import { greetingsFor } from '../page/floating/QuickReplyStrip'
import type { ChatInput } from '../page/input/ChatInput'
import { QuickReplyBean } from '../quickReplies/FastReplyBean'
import * as QuickReplySheet from '../quickReplies/QuickReplySheet'
import {
  allow,
  describeChat,
  last,
  logIn,
  ME,
  openChat,
  PEER,
  ROBOT,
  refuse,
  settle,
  takeChatPhone,
  world,
} from '../testChat'
import type { ChatDetailNotifier } from './ChatDetailNotifier'
import { chatDetail } from './chatDetail'

describe('the open chat', () => {
  const write = async (count: number) => {
    for (let i = 0; i < count; i++) {
      world.engine.receive({
        targetId: PEER,
        content: `${i}`,
        sentTime: 1_000_000 + i * 1000,
        receivedStatus: 'read',
      })
    }
    await settle(2000)
  }
  const texts = (chat: ChatDetailNotifier) => chat.state.messages.map(({ content }) => content)

  test('reads its history page by page, down to the first message', async () => {
    await write(45)
    const chat = await openChat()
    expect(texts(chat)).toEqual(Array.from({ length: 20 }, (_, i) => `${25 + i}`))
    for (const [length, hasMore] of [
      [39, true],
      [45, false],
    ]) {
      const loading = chat.loadHistoryMessages()
      void chat.loadHistoryMessages()
      await settle()
      await loading
      expect([chat.state.messages.length, chat.state.hasMore]).toEqual([length, hasMore])
    }
    expect(texts(chat)).toEqual(Array.from({ length: 45 }, (_, i) => `${i}`))
    const asked = world.engine.calls('getHistory').length
    await chat.loadHistoryMessages()
    expect(world.engine.calls('getHistory')).toHaveLength(asked)
  })

  test('drops what another window of the account deletes', async () => {
    await write(4)
    const chat = await openChat()
    const messages = chat.state.messages.map(({ sdkMessage }) => sdkMessage)
    const here = { conversationType: 'private', targetId: PEER } as const
    const change = (news: object) => world.engine.onConversationChanged?.({ ...here, ...news })
    change({ targetId: '9', clearedUntil: Number.POSITIVE_INFINITY })
    change({ deleted: [messages[2]!.uid] })
    expect(texts(chat)).toEqual(['0', '1', '3'])
    change({ clearedUntil: messages[1]!.sentTime })
    expect(texts(chat)).toEqual(['3'])
  })

  test('that still waits for an answer when it is deleted comes back empty', async () => {
    await write(2)
    world.answers.set('basic', () => new Promise(() => {}))
    const chat = chatDetail(PEER)
    const close = chat.subscribe(() => {})
    await settle()
    expect(texts(chat)).toEqual(['0', '1'])
    close()
    await settle(2000)
    await conversationList().deleteConversation(PEER)
    expect(texts(await openChat())).toEqual([])
  })

  test('keeps what comes and goes while the first page is read', async () => {
    await write(3)
    const held = world.engine.hold('getHistory')
    const chat = await openChat()
    world.engine.receive({ targetId: PEER, content: 'new' })
    chat.sendChatText('mine')
    await settle()
    held.release()
    await settle()
    expect(texts(chat)).toEqual(['0', '1', '2', 'new', 'mine'])
  })

  test('that was opened without a connection is completed when it comes', async () => {
    await write(3)
    world.engine.fail('getHistory', 33001)
    world.answers.set('basic', refuse(501))
    world.engine.setStatus('unconnected')
    const chat = await openChat()
    expect(chat.state).toMatchObject({ messages: [], detail: null, isLoading: false })
    world.answers.set('basic', describeChat({ intimate: IntimateBean.make({}) }))
    const marked = world.engine.calls('clearUnread').length
    world.engine.setStatus('connected')
    await settle()
    expect(world.engine.calls('clearUnread').length).toBeGreaterThan(marked)
    expect(texts(chat).slice(0, 3)).toEqual(['0', '1', '2'])
    expect(chat.state.detail?.friendUser.nickname).toBe('她')
    expect(chat.state.messages.slice(3).map(({ type }) => type)).toEqual(['SystemMessage'])
  })

  test('has the words of the service also when a notification has opened it before its messages are there', async () => {
    userScope.end()
    await takeChatPhone()
    world.answers.set('basic', describeChat({ tipsInfo: TplBean.make({ textTpl: '谨防诈骗' }) }))
    const connecting = world.engine.hold('connect')
    await logIn()
    const chat = await openChat()
    connecting.release()
    await settle(2000)
    expect(chat.state.messages.map(({ content }) => (content as TplBean).textTpl)).toEqual(['谨防诈骗'])
  })

  test('goes on loading while its messages can not be read yet, and has been read only after that', async () => {
    await write(2)
    world.engine.receive({ targetId: PEER, content: '2' })
    const unread = () => world.engine.store.conversation('private', PEER)?.unreadCount
    world.engine.fail('getHistory', 33001, 4)
    const chat = await openChat()
    void chat.loadHistoryMessages()
    await settle(1500)
    expect([chat.state.isLoadingMore, unread()]).toEqual([true, 1])
    await settle(2000)
    expect([texts(chat), chat.state.isLoadingMore, unread()]).toEqual([['0', '1', '2'], false, 0])
  })

  test('reads again when the connection came while the first read was failing', async () => {
    await write(3)
    world.engine.setStatus('unconnected')
    world.engine.fail('getHistory', 33001)
    const held = world.engine.hold('getHistory')
    const chat = await openChat()
    world.engine.setStatus('connected')
    await settle()
    held.release()
    await settle()
    expect(texts(chat)).toEqual(['0', '1', '2'])
    expect(chat.state.hasMore).toBe(false)
  })

  test('knows the other one once the network is back, though the connection never went', async () => {
    world.answers.set('basic', refuse(501))
    const chat = await openChat()
    expect(chat.state.detail).toBeNull()
    world.answers.set('basic', describeChat())
    void moments.networkBack.run()
    await settle()
    expect(chat.state.detail?.friendUser.nickname).toBe('她')
  })

  test.each([
    ['at once', false],
    ['as soon as the phone has a line again', true],
  ])(
    'tells anew whether the other is there when the app comes back to the front, %s',
    async (_, isOffline) => {
      const chat = await openChat()
      setAppForeground(false)
      const answer = describeChat({ friendUser: ChatUser.make({ onlineStatusText: '5天前' }) })
      const lost = () => Promise.reject(new TransportError('connectionError'))
      world.answers.set('basic', isOffline ? lost : answer)
      setAppForeground(true)
      await settle()
      expect(world.toast).not.toHaveBeenCalled()
      if (isOffline) {
        world.answers.set('basic', answer)
        void moments.networkBack.run()
        await settle()
      }
      expect(chat.state.detail?.friendUser.onlineStatusText).toBe('5天前')
    },
  )

  test('that the service refuses says so once, and is completed when it refuses no more', async () => {
    const tell = vi.spyOn(shell, 'serverDialog').mockReturnValue()
    const refuse = () => Promise.reject(new ApiError(505, '', { content: '维护中' }))
    world.answers.set('basic', refuse)
    world.engine.setStatus('unconnected')
    const chat = await openChat()
    const comeBack = async () => {
      setAppForeground(false)
      setAppForeground(true)
      await settle()
    }
    world.engine.setStatus('connected')
    for (const answer of [refuse, () => Promise.reject(new TransportError('connectionError')), refuse]) {
      world.answers.set('basic', answer)
      await comeBack()
    }
    expect(tell).toHaveBeenCalledOnce()
    world.answers.set('basic', () => Promise.reject(new ApiError(505, '已注销', { content: '已注销' })))
    for (const _ of [1, 2]) await comeBack()
    expect(tell, 'for another reason').toHaveBeenCalledTimes(2)
    world.answers.set('basic', describeChat())
    await comeBack()
    expect(chat.state.detail?.friendUser.nickname).toBe('她')
  })

  test('drops what an older question is answered later', async () => {
    const saying = (onlineStatusText: string) =>
      describeChat({ friendUser: ChatUser.make({ onlineStatusText }) })
    const chat = await openChat()
    let answer = () => {}
    world.answers.set('basic', () => new Promise((done) => (answer = () => done(saying('5天前')()))))
    setAppForeground(false)
    setAppForeground(true)
    await settle()
    world.answers.set('basic', saying('在线'))
    void moments.membershipChanged.run()
    await settle()
    answer()
    await settle()
    expect(chat.state.detail?.friendUser.onlineStatusText).toBe('在线')
  })

  test('shows and sends the name that the user has changed on a page above it', async () => {
    const chat = await openChat()
    const user = ChatUser.make({ userId: ME, nickname: '新名字' })
    world.answers.set('basic', describeChat({ user }))
    await changeSessionUser({ nickname: user.nickname })
    await settle()
    chat.sendChatText('你好')
    expect([chat.state.detail?.user.nickname, last(chat).userInfo.sender.nickname]).toEqual([
      '新名字',
      '新名字',
    ])
  })

  test('does not take a failed read for the end of the history', async () => {
    await write(30)
    const chat = await openChat()
    world.engine.fail('getHistory', 33001)
    await chat.loadHistoryMessages()
    expect(chat.state).toMatchObject({ hasMore: true, isLoadingMore: false })
    await chat.loadHistoryMessages()
    expect(chat.state.messages).toHaveLength(30)
  })

  test('takes a message once, of this chat only, and marks it read', async () => {
    const chat = await openChat()
    const before = world.engine.calls('clearUnread').length
    const message = world.engine.receive({ targetId: PEER, content: 'hello' })
    await settle()
    world.engine.onMessageReceived?.({ ...message }, { count: 0, offline: false })
    world.engine.receive({ targetId: '9', content: 'elsewhere' })
    await settle(200)
    expect(texts(chat)).toEqual(['hello'])
    const marked = world.engine.calls('clearUnread').length
    expect(marked).toBeGreaterThan(before)
    // The phone had no room for it until now, and now counts it.
    world.engine.onMessageInserted?.(message)
    await settle(500)
    expect([texts(chat), world.engine.calls('clearUnread').length]).toEqual([['hello'], marked + 1])
  })

  test('has read only what its user can have seen, and the rest when they come back', async () => {
    const chat = chatDetail(PEER)
    const stopWatching = chat.subscribe(() => {})
    const unread = () => world.engine.store.conversation('private', PEER)?.unreadCount
    const write = async (content: string) => {
      world.engine.receive({ targetId: PEER, content })
      await settle(500)
    }
    await write('before its page is there')
    expect(unread()).toBe(1)
    let cover = chat.comeIntoSight()
    await settle()
    expect(unread()).toBe(0)

    cover()
    await write('below another page')
    world.engine.setStatus('unconnected')
    world.engine.setStatus('connected')
    await settle()
    expect(unread()).toBe(1)
    cover = chat.comeIntoSight()
    await settle()
    expect(unread()).toBe(0)

    setAppForeground(false)
    await write('in the background')
    expect(unread()).toBe(1)
    setAppForeground(true)
    await settle()
    expect(unread()).toBe(0)

    world.upload = () => new Promise(() => {})
    chat.sendPicture('a.jpg', 30, 40)
    cover()
    stopWatching()
    await settle(5000)
    await write('while the closed chat sends a picture')
    expect([chat.signal.aborted, unread()]).toEqual([false, 1])
  })

  test('is in order again when the clock was minutes ahead while the phone had no line', async () => {
    const now = Date.now()
    const places = () =>
      conversationList().state.conversations.map(({ conversation }) => conversation.targetId)
    const answer = world.answers.get('sendMsg')!
    world.engine.receive({ targetId: '9', content: 'elsewhere' })
    vi.setSystemTime(now + 5 * 60_000)
    const chat = await openChat()
    world.answers.set('sendMsg', refuse(501))
    chat.sendChatText('not sent')
    await settle()
    // The next one leaves with the first answer that tells the time.
    world.answers.set('sendMsg', (body) => {
      vi.setSystemTime(now + 60_000)
      askServiceTime()(Date.now())
      world.answers.set('sendMsg', answer)
      return answer(body)
    })
    chat.sendChatText('question')
    await settle(2000)
    world.engine.receive({ targetId: PEER, content: 'answer' })
    await settle(2000)
    chat.sendChatText('thanks')
    await settle(2000)
    const inOrder = ['not sent', 'question', 'answer', 'thanks']
    expect(texts(chat)).toEqual(inOrder)
    world.engine.receive({ targetId: '9', content: 'news' })
    await settle(2000)
    expect(places()).toEqual(['9', PEER])

    await logIn()
    expect(texts(await openChat())).toEqual(inOrder)
  })

  test('remembers which voices were heard', async () => {
    const voice = { kind: 'voice', localPath: '', remoteUrl: 'a.m4a', duration: 3 } as const
    world.engine.receive({ targetId: PEER, content: voice })
    changeMessage(last(await openChat()), { receivedStatus: 'listened' })
    await logIn()
    expect(last(await openChat()).sdkMessage.receivedStatus).toBe('listened')
  })

  test('celebrates a higher level for ten seconds, but no lower one and none that is gone by then', async () => {
    const answer = (intimateLevel: number) => {
      const intimate = IntimateBean.make({ intimateLevel, intimateNum: 90, relationId: 'r' })
      world.answers.set('basic', describeChat({ intimate }))
    }
    answer(3)
    const chat = await openChat()
    const change = (intimateLevel: number, userIds = [ME, 8]) =>
      publishServerEvent('IntimateChange', { intimateLevel, intimateNum: 100, userIds })
    answer(2)
    change(4, [ME, 9])
    change(7)
    change(2)
    expect(chat.state.detail?.intimate).toMatchObject({ intimateLevel: 2, intimateNum: 100, relationId: 'r' })
    await settle()
    expect(world.effects).toEqual([])
    answer(5)
    change(5)
    await settle()
    expect(chat.state).toMatchObject({ showLevelUpBanner: true, levelUpText: '恭喜亲密等级升级至Lv.5' })
    expect(world.effects.map(({ kind }) => kind)).toEqual(['levelUpFullScreen'])
    await settle(10_000)
    expect(chat.state.showLevelUpBanner).toBe(false)
  })

  test('gives messages no colours of a close friendship that has ended', async () => {
    const user = ChatUser.make({ userId: ME, msgStyle: MsgStyle.make({ bg: 'close' }) })
    world.answers.set('basic', describeChat({ user, intimate: IntimateBean.make({ intimateLevel: 5 }) }))
    const chat = await openChat()
    const colours = () => {
      chat.sendChatText('你好')
      return last(chat).bubbleStyle?.bg
    }
    expect(colours()).toBe('close')
    world.answers.set('basic', describeChat({ intimate: IntimateBean.make({}) }))
    publishServerEvent('IntimateChange', { intimateLevel: 0, userIds: [ME, 8] })
    await settle()
    expect(colours()).toBeUndefined()
  })

  test.each([
    ['is lost', 100],
    ['still hangs when the line is back', 5000],
  ])('with a new companion has it speak first, also when the first request %s', async (_, ms) => {
    const lost = (ms: number) => () =>
      sleep(ms).then(() => Promise.reject(new TransportError('connectionTimeout')))
    world.answers.set('basic', lost(100))
    world.answers.set('initMsg', lost(ms))
    await openChat(ROBOT)
    await settle(1000)
    const asked = vi.fn(() => null)
    world.answers.set('basic', describeChat())
    world.answers.set('initMsg', asked)
    void moments.networkBack.run()
    await settle(15_000)
    expect(asked).toHaveBeenCalledOnce()
  })

  test.each([PEER, ROBOT])('with %s says nothing of a slow line to whoever has left it', async (peer) => {
    const lost = () => sleep(5000).then(() => Promise.reject(new TransportError('connectionTimeout')))
    for (const name of ['basic', 'initMsg']) world.answers.set(name, lost)
    const leave = chatDetail(peer).subscribe(() => {})
    await settle(1000)
    leave()
    await settle(15_000)
    expect(world.toast).not.toHaveBeenCalled()
  })

  test('with a companion that was taken off still shows what was said', async () => {
    world.engine.receive({ targetId: ROBOT, content: '再见' })
    world.answers.set('basic', refuse(2501))
    const chat = await openChat(ROBOT)
    expect(chat.state).toMatchObject({ error: 'AI_OFFLINE', isLoading: false, detail: null })
    expect(texts(chat)).toEqual(['再见'])
  })
})

test('a chat is titled by the name with which it was opened, unless the service gives the peer none', async () => {
  const { signal } = new AbortController()
  const page = new ChatPageActions(await openChat(), {} as ChatInput, '官方客服', signal)
  world.answers.delete('userInfo')
  await userCache().fetchChatUserInfo(PEER)
  expect(page.nickname).toBe('官方客服')
  userCache().forgetFailures()
  world.answers.set('userInfo', refuse(404))
  await userCache().fetchChatUserInfo(PEER)
  expect(page.nickname).toBe(PEER)
  userCache().putUser(PEER, ChatUser.make({ userId: 8, nickname: '小满', headPic: '8.jpg' }))
  expect(new ChatPageActions(page.chat, page.input, '', signal).nickname).toBe('小满')

  world.answers.set('basic', describeChat({ friendUser: ChatUser.make({ userId: 9 }) }))
  const unnamed = await openChat('9')
  expect(new ChatPageActions(unnamed, page.input, '官方客服', signal).nickname).toBe('9')
})

test('a greeting that the user has just added is offered in the chat', async () => {
  world.answers.set('basic', describeChat({ showSystemReply: true }))
  const page = new ChatPageActions(await openChat(), {} as ChatInput, '', new AbortController().signal)
  vi.spyOn(QuickReplySheet, 'openQuickReplySheet').mockImplementation(async () => {
    const quickReplyTextList = [QuickReplyBean.make({ replyId: 1, content: '你好呀' })]
    world.answers.set('basic', describeChat({ showSystemReply: true, quickReplyTextList }))
    return undefined
  })
  page.openQuickReplies()
  await settle()
  expect(greetingsFor(page.chat.state)).toMatchObject([{ content: '你好呀' }])
})

test('an answer that a companion proposes is sent once, however long it takes and however often it is tapped', async () => {
  world.answers.set('sendMsg', () => sleep(5000).then(allow()))
  const page = new ChatPageActions(await openChat(ROBOT), {} as ChatInput, '', new AbortController().signal)
  for (const text of ['晚安', '晚安', '晚安', '早安', '早安']) {
    page.sendSuggestion(text)
    await settle(1000)
  }
  expect(page.chat.state.messages.map(({ content }) => content)).toEqual(['晚安', '早安'])
})
