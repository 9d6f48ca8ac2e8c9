import { isValidElement } from 'react'
import { afterEach, expect, test, vi } from 'vitest'
import { soon } from '~/testing/soon'
import { endCloseness, growCloser } from '../../service/features/intimacy/closeness'
import { listeners } from '../../service/features/stories/Listeners'
import { relations } from '../../service/people/relations'
import { phoneOf } from '../../service/testService'
import { enterApp, startWithService } from './testApp'

// These tests run the whole app without its views, from its real start on, against the local service. Other tests show
// that each rule works; these show that the right event sets it off.

const PHONE = '13800000002'

const { service, app } = await startWithService(PHONE)

const page = new AbortController().signal
const path = () => app.pageStack.top?.path
const me = () => app.session.userIdProvider.state ?? 0
const isLoggedIn = () => app.session.isLoggedInProvider.state
const dialogs = () => app.layers.state.layers.filter(({ level, leaving }) => level === 'dialog' && !leaving)
const dialog = () => dialogs()[0]
// The next test must not find a dialog of this one.
afterEach(() => app.layers.state.layers.forEach(({ id }) => void app.layers.close(id)))

test('the page wears the colours of its edition', async () => {
  const { currentEdition } = await import('~/core/editions')
  expect(app.colours.get('--color-primary')).toBe(currentEdition().brand.colors.primary)
})

test('a login on another device ends the one here with all its pages, and says so', async () => {
  const toast = vi.spyOn(app.toastQueue, 'enqueue')
  // Whoever reads an agreement at the login may open a web page, too.
  for (const location of ['/settings', '/webview?title=联系客服']) void app.pageStack.push(location)
  await phoneOf(service, PHONE)
  await soon(() => expect(isLoggedIn()).toBe(false))
  expect(app.pageStack.pages.map((page) => page.path)).toEqual(['/login'])
  expect(toast.mock.calls.map(([text]) => text)).toContain('您已在其它客户端登录，当前客户端已下线~')
})

test('a login or logout in another window of the browser starts this one anew, its own do not', async () => {
  const { boxes } = app.phone
  const restartsAfter = (sessionId?: string) => {
    app.phone.restarts = 0
    boxes.writeElsewhere('user_data', 'session_id', sessionId)
    return app.phone.restarts
  }
  expect(restartsAfter(app.session.userTokenProvider.state ?? '')).toBe(0)
  expect([restartsAfter('of somebody else'), restartsAfter(undefined)]).toEqual([1, 1])
  app.session.isLoggedInProvider.set(false)
  expect(restartsAfter(undefined)).toBe(0)
  app.session.isLoggedInProvider.set(true)
})

test('parents who lock the app in another window have locked this one', async () => {
  app.phone.restarts = 0
  app.phone.boxes.writeElsewhere('user_data', 'teenager_pw', 'a password')
  await soon(() => expect(app.phone.restarts).toBe(1))
})

test('a dead line is replaced, and what fails meanwhile blames nobody’s network', async () => {
  const { relationList } = await import('~/social/friends/RelationListNotifier')
  const { mineInfoProvider } = await import('~/profile/mine/MineInfoNotifier')
  const { shell } = await import('~/core/shell')
  const toast = vi.spyOn(app.toastQueue, 'enqueue')
  service.faults.downLines.add(1)
  await Promise.all([relationList().refresh(), mineInfoProvider().pull().catch(shell.actionFailed)])
  expect([...new Set(toast.mock.calls.map(([text]) => text))]).toEqual(['网络恢复中，正在切换线路...'])
  await soon(async () => {
    await relationList().refresh()
    expect(relationList().state.items.length).toBeGreaterThan(0)
  })
  service.faults.downLines.clear()
})

test('whoever logs in is online for the others', async () => {
  const { logout } = await import('~/account/session/logout')
  const person = service.world.people.get(me()) ?? expect.fail()
  await logout()
  expect(person.online).toBe(false)
  await enterApp(app, PHONE)
  await soon(() => expect(person.online).toBe(true))
})

test('a logout leaves nothing of the user in the store, neither the session nor the people they have seen', async () => {
  const { logout } = await import('~/account/session/logout')
  const { KeyValueStore } = await import('~/core/KeyValueStore')
  const { sessionId, imToken, nickname } = app.session.currentSessionProvider.state ?? expect.fail()
  // The main page stores its look for the next start.
  await KeyValueStore.current.write('launch_picture', { html: '附近的阿雪' })
  const stored = () => JSON.stringify([...(app.phone.boxes.disk.get('user_data') ?? [])])
  const left = () => [sessionId, imToken, nickname, '附近的阿雪'].filter((text) => stored().includes(text))
  expect(left()).toHaveLength(4)
  await logout()
  expect(left()).toEqual([])
})

test('after a logout no messages come to the phone, nor notifications of them', async () => {
  const { logout } = await import('~/account/session/logout')
  const engine = app.phone.im ?? expect.fail()
  const disconnect = vi.spyOn(engine, 'disconnect')
  await logout()
  expect(disconnect).toHaveBeenLastCalledWith({ receivePush: false })
  expect(engine.status).not.toBe('connected')
})

test('the notification that has started the app opens its page once the user is logged in; later ones open no second one, and close nothing', async () => {
  const { logout } = await import('~/account/session/logout')
  await logout()
  app.phone.channels.answer('native_push_route', 'getInitialPushRoute', { route: '/chat/10001' })
  await enterApp(app, PHONE)
  await soon(() => expect(path()).toBe('/chat/10001'))
  app.phone.channels.answer('native_push_route', 'getInitialPushRoute', null)
  const told = () => app.phone.channels.emit('native_push_route_events', { route: '/chat/10001' })
  told()
  void app.pageStack.push('/report-submit/10001')
  told()
  expect(app.pageStack.pages.map((page) => page.path)).toEqual(['/', '/report-submit/10001', '/chat/10001'])
  app.pageStack.go('/')
})

test('a message’s notification that has started the app opens the chat, but not for whoever logs in next', async () => {
  const { logoutLocally } = await import('~/account/session/logout')
  const { BrowserChannels } = await import('~/platform/browser/channels/BrowserChannels')
  const { phoneNotifications } = await import('~/platform/phone/phoneServices')
  const user = me()
  await logoutLocally()
  const channels = new BrowserChannels({}, {} as never)
  const notifications = phoneNotifications(channels, app.phone.notifications)
  Object.assign(app.phone, { notifications })
  const tap = (friend: string, receiver = user) =>
    channels.emit('native_notification_events', `${receiver}/${friend}`)

  tap('10001')
  await enterApp(app, PHONE)
  await soon(() => expect(path()).toBe('/chat/10001'))

  // One that is left on the phone may be tapped at any time, and one of the system's own brings nothing along.
  await logoutLocally()
  tap('10002', user + 1)
  await enterApp(app, PHONE)
  tap('10002', user + 1)
  channels.emit('native_notification_events', null)
  tap('10003')
  await soon(() => expect(path()).toBe('/chat/10003'))
  const paths = () => app.pageStack.pages.map((page) => page.path)
  expect(paths()).toEqual(['/', '/chat/10003'])

  // The user may be in the middle of a report.
  void app.pageStack.push('/report-submit/10003')
  tap('10003')
  await soon(() => expect(paths()).toEqual(['/', '/report-submit/10003', '/chat/10003']))
})

test('an expired session leads to the login', async () => {
  const { findNewsService } = await import('~/net/services/FindNewsService')
  service.faults.next('user/app/findNews', { code: 500 })
  await findNewsService.fetch().catch(() => {})
  await soon(() => expect([isLoggedIn(), path()]).toEqual([false, '/login']))
})

test.each(['BanUser', 'BanUserDevice'])(
  'after %s the user is told why, and then logged out',
  async (event) => {
    service.world.im.push(me(), event, { toast: '已被封禁' })
    await soon(() => expect(dialog()).toBeTruthy())
    expect(isLoggedIn()).toBe(true)
    await soon(() => {
      // Another dialog may have been open before.
      app.layers.close(dialog()?.id ?? 0)
      expect([isLoggedIn(), path()]).toEqual([false, '/login'])
    })
  },
)

test('a new version of the app is offered', async () => {
  const { findNewsService } = await import('~/net/services/FindNewsService')
  const order = { version: '9.0.0', updateType: 'Recommend' }
  await fetch(`${service.url}control`, { method: 'POST', body: JSON.stringify(order) })
  await findNewsService.fetch()
  await soon(() => expect(dialog()).toBeTruthy())
  app.layers.close(dialog()?.id ?? 0)
})

test('what the service puts into a dialog is shown, also by pages that tell of failures themselves', async () => {
  const { callApi } = await import('~/call/callApi')
  const { fateApi } = await import('~/social/fate/fateApi')
  const errorData = { content: '请先完成真人认证' }
  for (const [path, ask] of [
    ['social/friend/marriage/calculate', () => fateApi.calculateMarriage()],
    ['social/friend/netcall/accept', () => callApi.accept({ callId: 1 })],
  ] as const) {
    service.faults.next(path, { code: 505, errorData })
    await expect(ask()).rejects.toMatchObject({ code: 505 })
    await soon(() => expect(dialog()).toBeDefined())
    app.layers.close(dialog()?.id ?? 0)
  }
})

test('a greeting that was paid for goes out once messaging is connected', async () => {
  const { sendStrikeUpGreeting } = await import('~/home/strikeUp/sendStrikeUpGreeting')
  const { keptGreetings } = await import('~/home/strikeUp/keptGreetings')
  const { homeApi } = await import('~/home/homeApi')
  const { ChatUser } = await import('~/im/models/ChatUser')
  const { logout } = await import('~/account/session/logout')
  const { KeyValueStore } = await import('~/core/KeyValueStore')
  const heard: unknown[] = []
  service.world.on('messageSent', ({ from, content }) => heard.push({ from, content }))
  const friend = [...service.world.people.values()].find((one) => one.id !== me()) ?? expect.fail()
  const receiver = ChatUser.make({ userId: friend.id })
  const id = me()
  const greet = async () => {
    const { content } = await homeApi.requestChatUp({ friendId: String(friend.id) })
    await sendStrikeUpGreeting(await keptGreetings.begin(receiver), content)
    return content
  }

  // The app ends between the payment and the message, so only its stored data are left.
  app.phone.im?.disconnect({ receivePush: false })
  await soon(() => expect(app.imStatus.state).not.toBe('connected'))
  const content = await greet()
  const kept = KeyValueStore.current.keys().filter((key) => key.startsWith('greetings_to_send'))
  expect(kept.map((key) => KeyValueStore.current.read(key))).toMatchObject([{ from: id, content }])
  await logout()
  expect(heard).toEqual([])

  // Another user of the phone greets somebody meanwhile.
  await enterApp(app, '13800000003')
  const other = { from: me(), content: { text: await greet() } }
  await soon(() => expect(heard).toMatchObject([other]))
  await logout()

  await app.logIn(app.loginWays.mobile, { mobile: PHONE, code: '1234' }, page)
  await soon(() => expect(heard).toMatchObject([other, { from: id, content: { text: content } }]))
})

test('visitors are shown to members, and others are led to the membership', async () => {
  const { checkVisitorPermission } = await import('~/social/visitors/checkVisitorPermission')
  const person = service.world.people.get(me()) ?? expect.fail()
  const sheet = () => app.layers.shown().find(({ level, leaving }) => level === 'dialog' && !leaving)
  person.vip = true
  // On a slow line the user has gone on to another page, or has taken a call.
  service.faults.next('social/friend/relation/visitPermission', { broken: null, delay: 100 })
  const late = checkVisitorPermission(page, 'MyVisitor')
  const { page: here } = app.layers.state
  app.layers.setPage('a call')
  await late
  expect(path()).toBe('/')
  app.layers.setPage(here)
  await checkVisitorPermission(page, 'MyVisitor')
  expect([path(), sheet()]).toEqual(['/visitor', undefined])
  // So asks the list itself when the service refuses it all the same.
  await checkVisitorPermission(page, 'Visit')
  expect(app.pageStack.pages.map((page) => page.path)).toEqual(['/', '/visitor'])
  person.vip = false
  app.pageStack.go('/')
  await checkVisitorPermission(page, 'MyVisitor')
  await soon(() => expect(sheet()).toBeTruthy())
  expect(path()).toBe('/')
  app.layers.close(sheet()?.id ?? 0)
  // The same for whoever comes by the address of the list.
  await soon(() => expect(sheet()).toBeUndefined())
  const { visitorList } = await import('~/social/visitors/visitorList')
  await visitorList(page).load()
  await soon(() => expect(sheet()).toBeTruthy())
  app.layers.close(sheet()?.id ?? 0)
})

test('visitors whom the user has seen are no longer counted in the message list', async () => {
  const { conversationList } = await import('~/im/conversations/ConversationListNotifier')
  const { visitorList } = await import('~/social/visitors/visitorList')
  const person = service.world.people.get(me()) ?? expect.fail()
  const count = () => conversationList().state.chatHome?.visitCnt
  await conversationList().loadChatHome()
  expect(count()).toBeGreaterThan(0)
  person.vip = true
  await visitorList(page).load()
  await soon(() => expect(count()).toBe(0))
  person.vip = false
})

test('a user who has proved their name is no longer invited to it', async () => {
  const { homeInfoProvider } = await import('~/home/info/HomeInfoNotifier')
  const { announceVerified } = await import('~/account/verification/announceVerified')
  const invitation = () => homeInfoProvider().state.data?.certGuide
  const person = service.world.person(me()) ?? expect.fail()
  person.realPerson = false
  await homeInfoProvider().reloadChanged()
  expect(invitation()).toBeTruthy()
  person.realPerson = true
  announceVerified()
  await soon(() => expect(invitation()).toBeNull())
})

/** What the user reads, but for the word that a slow machine is loading. */
const textsOf = (toast: { mock: { calls: [text: string, ...unknown[]][] } }) =>
  toast.mock.calls.map(([text]) => text).filter((text) => text !== '加载中..')

test('friends get to their place from the level on that the service names', async () => {
  const { openFriendSpace } = await import('~/chat/actions/intimacyActions')
  const friends = relations(service.world)
  const [friend = expect.fail()] = friends.friendsOf(me())
  const toast = vi.spyOn(app.toastQueue, 'enqueue')
  friends.set(me(), friend.id, 10)
  await openFriendSpace(friend.id)
  expect([textsOf(toast), dialog()]).toEqual([['亲密等级6级后自动开通好友空间'], undefined])
  friends.set(me(), friend.id, 5000)
  const left = openFriendSpace(friend.id)
  // An impatient second tap must open nothing, also one just before the place appears.
  await openFriendSpace(friend.id)
  await soon(() => expect(dialogs()).toHaveLength(1))
  await openFriendSpace(friend.id)
  for (const { id } of dialogs()) app.layers.close(id)
  await left

  service.faults.next('social/friend/chat/intimate', { broken: null, delay: 2000 })
  const late = openFriendSpace(friend.id)
  await soon(() => expect(toast).toHaveBeenLastCalledWith('加载中..', expect.anything()))
  const { page: chat } = app.layers.state
  // In a chat that a notification has opened it opens, although the chat below has still asked.
  app.layers.setPage('another chat')
  void openFriendSpace(friend.id)
  await late
  await soon(() => expect(dialogs()).toHaveLength(1))
  for (const { id } of dialogs()) app.layers.close(id)
  app.layers.setPage(chat)

  service.faults.next('social/friend/chat/intimate', { code: 400 })
  await openFriendSpace(friend.id)
  expect(textsOf(toast)).toHaveLength(2)
})

test('the place of two friends closes when one of them ends the friendship, and says so', async () => {
  const { openFriendSpace } = await import('~/chat/actions/intimacyActions')
  const { relationList } = await import('~/social/friends/RelationListNotifier')
  await relationList().refresh()
  const [{ userId, num } = expect.fail()] = relationList().state.items
  const { world } = service
  const stranger = [...world.people.values()].find(({ id }) => relations(world).between(me(), id).value === 0)
  const [user, friend] = [me(), userId].map((id) => world.person(id) ?? expect.fail())
  const toast = vi.spyOn(app.toastQueue, 'enqueue')
  void openFriendSpace(userId)
  await soon(() => expect(dialog()).toBeTruthy())
  endCloseness(world, stranger!, user!)
  growCloser(world, friend!, user!, 7000)
  await soon(() => expect(relationList().state.items[0]?.num).toBe(num + 7000))
  expect(dialog()).toBeTruthy()
  endCloseness(world, friend!, user!)
  await soon(() => expect(dialog()).toBeUndefined())
  expect(textsOf(toast)).toEqual(['密友关系已解除'])
})

test('the list of friends shows how close they are now', async () => {
  const { relationList } = await import('~/social/friends/RelationListNotifier')
  await relationList().refresh()
  const [{ userId, num, changeNum } = expect.fail(), other] = relationList().state.items
  const [user, friend] = [me(), userId].map((id) => service.world.person(id) ?? expect.fail())
  const row = () => relationList().state.items[0]
  growCloser(service.world, user!, friend!, 7000)
  await soon(() => expect(row()).toMatchObject({ userId, num: num + 7000, changeNum: changeNum + 7000 }))
  expect(row()?.intimateLevel).toBe(relations(service.world).between(me(), userId).level)
  endCloseness(service.world, friend!, user!)
  await soon(() => expect(row()).toMatchObject({ userId, num: 0, intimateLevel: 0 }))
  expect(relationList().state.items[1]).toBe(other)
})

test('a friend who has been removed leaves the list, also when the answer is lost', async () => {
  const { relationList } = await import('~/social/friends/RelationListNotifier')
  const { userCache } = await import('~/im/UserCacheManager')
  const DISMISS = 'social/friend/relation/dismiss'
  await relationList().refresh()
  const [first = expect.fail(), second = expect.fail()] = relationList().state.items
  const listed = () => relationList().state.items.map(({ userId }) => userId)
  const levelInChats = () => userCache().lookup(String(first.userId))?.intimateLevel
  await userCache().refreshChatUserInfo(String(first.userId))
  expect(levelInChats()).toBeGreaterThan(0)
  await relationList().dismiss(first.userId)
  await soon(() => expect(levelInChats()).toBe(0))
  service.faults.next(DISMISS, { code: 503 })
  await expect(relationList().dismiss(second.userId)).rejects.toThrow()
  // Whoever asks for the removal tells the user that it has failed, and nobody else does.
  const toast = vi.spyOn(app.toastQueue, 'enqueue')
  for (const path of [DISMISS, 'social/friend/chat/intimate']) service.faults.next(path, { broken: 'status' })
  await expect(relationList().dismiss(second.userId)).rejects.toThrow()
  expect(toast).not.toHaveBeenCalled()
  expect(listed()).toContain(second.userId)
  service.faults.next(DISMISS, { broken: 'status' })
  await relationList().dismiss(second.userId)
  for (const { userId } of [first, second]) expect(listed()).not.toContain(userId)
  await relationList().refresh()
  for (const { userId } of [first, second]) expect(listed()).not.toContain(userId)
})

test('a story goes on beside the pages, and the service knows its place when the user logs out', async () => {
  const { audioPlayerProvider } = await import('~/media/story/AudioPlayerNotifier')
  const { FloatingStoryPlayer } = await import('~/media/story/FloatingStoryPlayer')
  const { StoryItem } = await import('~/media/story/StoryItem')
  const { logout } = await import('~/account/session/logout')
  const { audio } = app.phone
  const drawn = () => app.layers.state.layers.filter(({ leaving }) => !leaving).map(({ render }) => render())
  const bubbles = () =>
    drawn().filter((view) => isValidElement(view) && view.type === FloatingStoryPlayer).length
  const id = me()
  const item = StoryItem.make({
    audioId: 101,
    audioTitle: '小刺猬',
    audioFileUrl: 'a.mp3',
    audioDuration: 60,
  })

  void app.pageStack.push('/story-player/101')
  await audioPlayerProvider().openAudio(item, false)
  expect(bubbles()).toBe(0)
  app.pageStack.pop()
  expect(bubbles()).toBe(1)
  expect(audio.nowPlaying).toMatchObject({ title: '小刺猬', playing: true, duration: 60_000 })
  audio.mediaKeys?.seekBy(15_000)
  audio.mediaKeys?.pause()
  expect(audio.player).toMatchObject({ state: 'paused', position: 15_000 })

  await logout()
  expect([bubbles(), audio.nowPlaying]).toEqual([0, null])
  const [heard] = listeners(service.world).heardBy(id)
  expect(heard).toEqual({ storyId: 101, position: 15_000, ended: false })
})
