import { afterEach, beforeEach, describe, expect, onTestFinished, test, vi } from 'vitest'
import { handleLoginResult } from '~/account/session/loginState'
import { logoutLocally } from '~/account/session/logout'
import { grayMode, setAppForeground } from '~/core/appState'
import { buildSettings } from '~/core/buildSettings'
import { setEditionCode } from '~/core/editions'
import { imStatus } from '~/core/imStatus'
import { KeyValueStore } from '~/core/KeyValueStore'
import { moments } from '~/core/moments'
import { userTokenProvider } from '~/core/session'
import { userScope } from '~/core/userScope'
import { imManager } from '~/im/connection/IMManager'
import { eventBus } from '~/im/events/eventBus'
import { ImMessageSender } from '~/im/send/ImMessageSender'
import { popupQueue } from '~/navigation/PopupQueue'
import { ApiError } from '~/net/ApiError'
import { TransportError } from '~/net/TransportError'
import { FakeImEngine } from '~/platform/fake/FakeImEngine'
import { type FakePlatform, installFakePlatform } from '~/platform/fake/FakePlatform'
import type { ImMessageChange } from '~/platform/im'
import { imMessage } from '~/platform/imMessages'
import { chatMessage } from '~/testing/messages'
import { homeCard } from '~/testing/people'
import { sessionOf } from '~/testing/sessions'
import { soon } from '~/testing/soon'
import { speech } from '~/ui/feedback/say'
import { showToast } from '~/ui/feedback/toast'
import { layers } from '~/ui/layers'
import { DEFAULT_AGES, rangeOf, rangeText, searchConfigProvider } from './filter/SearchConfigNotifier'
import { GRID, LIST as ROWS, showsGrid } from './homeLayout'
import { applyHomeInfo, certGuideClosedProvider } from './info/applyHomeInfo'
import { CertGuide, CommonDialogMsg, HomeInfo } from './info/HomeInfo'
import { homeInfoProvider } from './info/HomeInfoNotifier'
import { HomeListState, HomeUserCard } from './lists/HomeUserCard'
import { nearbyListProvider, newUserListProvider, recommendListProvider } from './lists/homeLists'
import { recommendStripProvider } from './lists/RecommendStripNotifier'
import { start as startHome } from './start'
import { keptGreetings } from './strikeUp/keptGreetings'
import { lastStruckUpUserProvider } from './strikeUp/lastStruckUpUser'
import { sendKeptGreetings } from './strikeUp/sendStrikeUpGreeting'
import { strikeUpFromHomeCard } from './strikeUp/strikeUpFromHomeCard'

const LIST = 'social/friend/home/newUserV2'
const INFO = 'social/friend/home/info'
const CHAT_UP = 'social/friend/chat/chatUp'

/** Stands in for the service; answers when the test says so. */
const server = vi.hoisted(() => ({
  asked: [] as {
    path: string
    body: object
    answer: (data: unknown) => void
    fail: (error: unknown) => void
  }[],
}))
vi.mock('~/net/sendApiRequest', () => ({
  sendApiRequest: ({ path, body }: { path: string; body: object }) =>
    new Promise((answer, fail) => server.asked.push({ path, body, answer, fail })),
}))
vi.mock('~/ui/feedback/toast', () => ({ showToast: vi.fn() }))
const pages = vi.hoisted(() => ({ push: vi.fn(), go: vi.fn() }))
vi.mock('~/navigation/navigation', () => ({ ...pages, pageStack: { top: null, returnTo: () => false } }))
vi.mock('~/wallet/public', async (original) => ({
  ...(await original<typeof import('~/wallet/public')>()),
  showRechargeFastBottomSheet: async (_: number, reason: string) => pages.push(`${reason}: coins`),
  showVipCenterSheet: async (missing: object) => pages.push(`the membership: ${Object.values(missing)}`),
}))

const turn = () => new Promise((resolve) => setTimeout(resolve))
async function next(path: string) {
  await turn()
  const index = server.asked.findIndex((request) => request.path === path)
  if (index < 0) throw new Error(`Nobody asks for ${path}`)
  return server.asked.splice(index, 1)[0]!
}
const people = (...ids: number[]) => ids.map((userId) => HomeUserCard.write(homeCard(userId)))
const page = (ids: number[], offset = ids.length, hasMore = true) => ({
  list: people(...ids),
  offset,
  hasMore,
})

const list = () => newUserListProvider()
const shown = () => list().state.items.map(({ userId, greeted }) => (greeted ? -userId : userId))
const cardOf = (userId: number) => list().state.items.find((card) => card.userId === userId)!
const mounted = new AbortController().signal

let engine: FakeImEngine
let phone: FakePlatform
beforeEach(async () => {
  engine = new FakeImEngine({ userId: '7' })
  phone = installFakePlatform({ im: engine })
  KeyValueStore.reset()
  await KeyValueStore.instance()
  await handleLoginResult(sessionOf(7))
  Object.assign(imManager, { engine: null })
  server.asked.length = 0
})
afterEach(async () => {
  vi.useRealTimers()
  await logoutLocally()
  vi.clearAllMocks()
})

async function firstPage(...ids: number[]): Promise<void> {
  const loading = list().load('initial')
  ;(await next(LIST)).answer(page(ids))
  await loading
}

async function beAway(minutes: number): Promise<void> {
  setAppForeground(false)
  vi.setSystemTime(Date.now() + minutes * 60_000)
  setAppForeground(true)
  await turn()
}

describe('lists', () => {
  test('people to meet by video come once; adverts and the invitation stay those of the first page', async () => {
    const path = 'social/friend/home/recommend'
    const strip = recommendStripProvider()
    const first = strip.load()
    const adverts = { adList: [{ resUrl: 'a.png' }, 5], onRecommend: 'True' }
    ;(await next(path)).answer({ ...page([1, 2, 1, 3], 99), ...adverts })
    await first
    const more = strip.loadMore()
    const request = await next(path)
    expect(request.body).toEqual({ offset: 4 })
    request.answer(page([3, 4], 99))
    await more
    expect(strip.state.items.map(({ userId }) => userId)).toEqual([1, 2, 3, 4])
    expect(strip.state.offset).toBe(6)
    const renewed = strip.renew()
    const late = await next(path)
    strip.scrolled()
    late.answer(page([5]))
    await renewed
    expect(strip.state.data?.frame).toMatchObject({
      adList: [{ resUrl: 'a.png' }],
      onRecommend: true,
      onRecommendText: '我也要上推荐',
    })
  })

  test('pages join with the server’s offset; repeats stay, places count on', async () => {
    await firstPage(1, 2)
    const more = list().loadMore()
    void list().loadMore()
    const request = await next(LIST)
    expect([request.body, server.asked.length]).toEqual([{ offset: 2 }, 0])
    request.answer(page([2, 3], 40, false))
    await more
    expect(list().state.items.map(({ userId, localIndex }) => [userId, localIndex])).toEqual([
      [1, 0],
      [2, 1],
      [2, 2],
      [3, 3],
    ])
    expect([list().state.offset, list().state.hasMore]).toEqual([40, false])
  })

  test('a greeting during a refresh changes the cards shown, and the new ones', async () => {
    await firstPage(1, 2)
    const refreshing = list().refresh()
    const request = await next(LIST)
    list().markStruckUp(2)
    expect(shown()).toEqual([1, -2])
    request.answer(page([2, 3]))
    await refreshing
    expect(shown()).toEqual([-2, 3])
  })

  test('a greeting after a failed refresh keeps the list', async () => {
    await firstPage(1, 2)
    const refreshing = list().refresh()
    ;(await next(LIST)).fail(new Error('offline'))
    await refreshing
    list().markStruckUp(1)
    expect([shown(), cardOf(1).justStruckUp]).toEqual([[-1, 2], true])
    list().clearJustStruckUp(1)
    expect([shown(), cardOf(1).justStruckUp]).toEqual([[-1, 2], false])
    void list().loadMore()
    expect((await next(LIST)).body).toEqual({ offset: 2 })
  })

  test('a start shows the people of the last run until newer ones have come; a new login shows none', async () => {
    const nearby = () => nearbyListProvider()
    const seen = () => nearby().state.items.map(({ userId, greeted }) => (greeted ? -userId : userId))
    const first = nearby().load('initial')
    ;(await next('social/friend/home/nearbyV2')).answer(page([1, 2]))
    await first
    nearby().markStruckUp(2)

    userScope.end()
    expect([seen(), nearby().state.action]).toEqual([[1, -2], null])
    const refreshing = nearby().load('refresh')
    ;(await next('social/friend/home/nearbyV2')).fail(new Error('offline'))
    await refreshing
    const more = nearby().loadMore()
    const request = await next('social/friend/home/nearbyV2')
    expect(request.body).toMatchObject({ offset: 0 })
    request.answer(page([3]))
    await more
    expect(seen()).toEqual([3])

    await handleLoginResult(sessionOf(8))
    expect(seen()).toEqual([])
  })

  test('without a session nothing is asked for', async () => {
    userTokenProvider.set(null)
    await list().load('initial')
    expect([list().state.failed, server.asked.length]).toEqual([true, 0])
  })

  test('a change of ages waits for the running load, whose answer is of before', async () => {
    await firstPage(1)
    void list().refresh()
    const before = await next(LIST)
    const saving = searchConfigProvider().save({ min: 20, max: 30 })
    const save = await next('social/friend/home/saveSearchConfig')
    expect(save.body).toEqual({ minAge: 20, maxAge: 30 })
    save.answer(null)
    await saving
    list().scrolled()
    before.answer(page([1, 2]))
    const after = await next(LIST)
    // The view stays where it is until the others have come, and then shows them from the first on.
    const beginnings = () => list().state.data?.beginnings
    expect([shown(), beginnings()]).toEqual([[1, 2], 0])
    list().scrolled()
    after.answer(page([5]))
    await turn()
    expect([shown(), beginnings()]).toEqual([[5], 1])
    // Saving the ages doesn't load a list that nobody has opened.
    expect(recommendListProvider().state.action).toBeNull()
    expect(server.asked.map(({ path }) => path)).toEqual([INFO])
  })

  test('after a night other people are online; after a moment the user goes on where they were', async () => {
    vi.useFakeTimers({ toFake: ['Date'] })
    startHome({ session: sessionOf(7), restored: false, signal: userScope.signal })
    await firstPage(1, 2)
    vi.setSystemTime(Date.now() + 3_600_000)
    await beAway(5)
    expect(server.asked.map(({ path }) => path)).not.toContain(LIST)

    await beAway(8 * 60)
    // The phone is awake before its network is.
    ;(await next(LIST)).fail(new Error('offline'))
    await turn()
    void moments.networkBack.run()
    ;(await next(LIST)).answer(page([3, 1]))
    await turn()
    const state = () => [shown(), list().state.data?.beginnings]
    expect(state()).toEqual([[3, 1], 1])
    void list().loadMore()
    ;(await next(LIST)).answer(page([2]))
    await turn()
    expect(state()).toEqual([[3, 1, 2], 1])
  })

  test('whoever scrolls on after a failed renewal stays where they are until they want other people', async () => {
    vi.useFakeTimers({ toFake: ['Date'] })
    startHome({ session: sessionOf(7), restored: false, signal: userScope.signal })
    await firstPage(1, 2)
    const state = () => [shown(), list().state.data?.beginnings]
    const outage = new TransportError('badResponse', { status: 503 })
    await beAway(60)
    ;(await next(LIST)).fail(outage)
    await turn()

    list().scrolled()
    const stays = async () => {
      for (const moment of [moments.networkBack, moments.heartbeat]) void moment.run()
      await turn()
      expect(server.asked.map(({ path }) => path)).not.toContain(LIST)
    }
    await stays()
    void list().loadMore()
    ;(await next(LIST)).fail(outage)
    await turn()
    await stays()
    for (const offset of [2, 3]) {
      void list().loadMore()
      const request = await next(LIST)
      expect(request.body).toEqual({ offset })
      request.answer(page([offset + 1], offset + 1))
      await turn()
    }
    expect(state()).toEqual([[1, 2, 3, 4], 0])

    // Nor are they thrown up when they scroll before the people come for whom they have pulled. Other ages do show theirs
    // from the first on.
    void list().refresh()
    ;(await next(LIST)).answer(page([5]))
    await turn()
    expect(state()).toEqual([[5], 0])
    void list().beginAnew()
    ;(await next(LIST)).answer(page([6]))
    await turn()
    expect(state()).toEqual([[6], 1])
  })

  test('whoever scrolls before the newer people come goes on with the old ones until the next long pause', async () => {
    vi.useFakeTimers({ toFake: ['Date'] })
    startHome({ session: sessionOf(7), restored: false, signal: userScope.signal })
    await firstPage(1, 2)
    const state = () => [
      list().state.items.map(({ userId, localIndex }) => [userId, localIndex]),
      list().state.data?.beginnings,
    ]
    await beAway(60)
    const late = await next(LIST)
    list().scrolled()
    const more = list().loadMore()
    const request = await next(LIST)
    expect(request.body).toEqual({ offset: 2 })
    late.answer(page([7, 8, 9], 40))
    await turn()
    request.answer(page([3], 3))
    await more
    const old = [
      [1, 0],
      [2, 1],
      [3, 2],
    ]
    expect(state()).toEqual([old, 0])

    await beAway(60)
    ;(await next(LIST)).answer(page([7]))
    await turn()
    expect(state()).toEqual([[[7, 0]], 1])
  })
})

describe('cards', () => {
  test('are read as the servers write them', () => {
    const read = (json: object) => HomeUserCard.read(json)
    expect(read({ isRobot: true }).ai).toBe(true)
    expect(read({ ai: false, isAi: true }).ai).toBe(false)
    expect(read({ tagList: ['a', ' ', '', 3] }).tagList).toEqual(['a', '3'])
    expect(read({}).sex).toBe('boy')
    const state = HomeListState.read({ onRecommendText: '', adList: [{ a: 1 }, 5] })
    expect([state.onRecommendText, state.adList]).toEqual(['我也要上推荐', [{ a: 1 }]])
    expect(() => HomeListState.read({ list: [{ userId: '12' }] })).toThrow()
  })
})

test('the nolo edition has rows, whatever the service says and was chosen in the other one', () => {
  const arrangements = () => [null, ROWS, GRID].map((chosen) => showsGrid(chosen, false))
  expect(arrangements()).toEqual([true, false, true])
  setEditionCode('nolo')
  expect(arrangements()).toEqual([false, false, false])
  setEditionCode('common')
})

describe('greeting', () => {
  test('is not offered any more once the user has written to somebody', async () => {
    startHome({ session: sessionOf(7), restored: false, signal: userScope.signal })
    await firstPage(1, 2, 3, 8)
    const written = (targetId: string, change: ImMessageChange) =>
      eventBus.publish('messageChanged', { target: imMessage({ targetId, content: '' }), change })
    written('1', { sentStatus: 'failed' })
    written('2', { sentStatus: 'sent' })
    eventBus.publish('privateMessage', chatMessage())
    expect(shown()).toEqual([1, -2, 3, 8])
    // Later messages neither draw the list anew nor play the animation of the first one again.
    list().clearJustStruckUp(2)
    const before = list().state
    written('2', { sentStatus: 'sent' })
    expect(list().state).toBe(before)
    // Some services count only paid greetings.
    const refreshing = list().refresh()
    ;(await next(LIST)).answer(page([2, 3]))
    await refreshing
    expect(shown()).toEqual([-2, 3])
  })

  test('a double tap pays once and says nothing of failure', async () => {
    await firstPage(1, 2)
    const taps = [strikeUpFromHomeCard(cardOf(2), mounted), strikeUpFromHomeCard(cardOf(2), mounted)]
    const request = await next(CHAT_UP)
    expect([request.body, server.asked.length]).toEqual([{ friendId: '2' }, 0])
    request.answer({ content: '  ' })
    await Promise.all(taps)
    expect(shown()).toEqual([1, -2])
    expect(showToast).not.toHaveBeenCalled()
    expect(lastStruckUpUserProvider().state?.nickname).toBe('用户2')
    expect(speech.state.at(-1)?.text).toBe('您已搭讪 用户2')

    await strikeUpFromHomeCard(cardOf(2), mounted)
    expect(pages.push).toHaveBeenCalledWith(expect.stringMatching(/^\/chat\/2\?/), null)
    expect(server.asked).toEqual([])
  })

  test.each([
    [new ApiError(1011, '余额不够'), null, '余额不足: coins'],
    [new ApiError(1010, '{"type":"a","triggerType":2}'), null, 'the membership: a,2'],
    [new ApiError(1010, 'VIP only'), null, 'the membership: ,'],
    [new ApiError(77, '服务器的话'), '服务器的话', null],
    [new ApiError(77, ''), '搭讪失败', null],
    [new TransportError('connectionError'), '网络连接失败，请检查网络设置', null],
    [new Error('offline'), '搭讪失败', null],
  ])('%s', async (error, toast, path) => {
    await firstPage(1)
    const tap = strikeUpFromHomeCard(cardOf(1), mounted)
    ;(await next(CHAT_UP)).fail(error)
    if (error instanceof TransportError) (await next(CHAT_UP)).fail(error)
    await tap
    expect(vi.mocked(showToast).mock.calls.map(([text]) => text)).toEqual(toast ? [toast] : [])
    expect(pages.push.mock.calls.map(([location]) => location)).toEqual(path ? [path] : [])
    expect(shown()).toEqual([1])
  })

  test('that costs more than there is sells nothing over the page to which the user has gone on', async () => {
    await firstPage(1)
    const tap = strikeUpFromHomeCard(cardOf(1), mounted)
    layers.setPage('a call')
    onTestFinished(() => layers.setPage(null))
    ;(await next(CHAT_UP)).fail(new ApiError(1011, ''))
    await tap
    expect([vi.mocked(showToast).mock.calls[0]?.[0], pages.push.mock.calls]).toEqual(['搭讪失败', []])
  })

  test('a greeting whose answer is lost is asked for again, and goes out', async () => {
    await imManager.connect()
    await firstPage(1)
    const tap = strikeUpFromHomeCard(cardOf(1), mounted)
    ;(await next(CHAT_UP)).fail(new TransportError('badResponse', { status: 502 }))
    ;(await next(CHAT_UP)).answer({ content: '你好呀' })
    await tap
    await sendKeptGreetings()
    expect([engine.sent.length, vi.mocked(showToast).mock.calls]).toEqual([1, []])
  })

  test('a greeting whose answer is lost is asked for once where each request would cost coins', async () => {
    vi.spyOn(buildSettings, 'chargesOnce', 'get').mockReturnValue(false)
    await firstPage(1)
    void strikeUpFromHomeCard(cardOf(1), mounted)
    ;(await next(CHAT_UP)).fail(new TransportError('badResponse', { status: 502 }))
    await turn()
    const loading = list().refresh()
    ;(await next(LIST)).answer({ list: [HomeUserCard.write({ ...homeCard(1), greeted: true })] })
    await loading
    await turn()
    expect(server.asked.filter(({ path }) => path === CHAT_UP)).toEqual([])
  })

  describe('whose payment was never answered', () => {
    const asked = () => server.asked.filter(({ path }) => path === CHAT_UP).length
    const seen = (greeted: boolean | null) => [HomeUserCard.write({ ...homeCard(1), greeted })]
    async function load(greeted: boolean | null): Promise<void> {
      const loading = list().refresh()
      ;(await next(LIST)).answer({ list: seen(greeted), offset: 1, hasMore: false })
      await loading
      await turn()
    }
    beforeEach(async () => {
      await imManager.connect()
      await firstPage(1)
      void strikeUpFromHomeCard(cardOf(1), mounted)
      await next(CHAT_UP)
      // The app ends and starts again.
      userScope.end()
      phone.turns.taken.clear()
      KeyValueStore.reset()
      await KeyValueStore.instance()
      await imManager.connect()
    })

    test('is asked for again once the service says that it was paid for, and goes out', async () => {
      for (const greeted of [null, false]) await load(greeted)
      expect(asked()).toBe(0)
      await load(true)
      ;(await next(CHAT_UP)).answer({ content: '你好呀' })
      await soon(() => expect(engine.sent.map(({ targetId }) => targetId)).toEqual(['1']))
      await load(true)
      expect(asked()).toBe(0)
    })

    test('gives way to what the user has written since', async () => {
      await new ImMessageSender('1').sendByType('Text', '在吗')
      await load(true)
      ;(await next(CHAT_UP)).answer({ content: '你好呀' })
      await turn()
      await sendKeptGreetings()
      expect(engine.sent.map(({ content }) => content)).toEqual([{ kind: 'text', text: '在吗' }])
    })

    test('is no longer sent by itself after a day, and stands in the chat instead', async () => {
      const [greeting] = keptGreetings.mine()
      await keptGreetings.keep({ ...greeting!, since: Date.now() - 25 * 3_600_000 })
      await load(true)
      ;(await next(CHAT_UP)).answer({ content: '你好呀' })
      const stored = () => engine.store.history('private', '1', 0, 10)
      await soon(() =>
        expect(stored()).toMatchObject([{ sentStatus: 'failed', content: { text: '你好呀' } }]),
      )
      await soon(() => expect(keptGreetings.mine()).toEqual([]))
      expect(engine.sent).toEqual([])
    })

    test('is left to the window that asks already', async () => {
      const [greeting] = keptGreetings.mine()
      const theirs = `greeting ${greeting?.id}`
      phone.turns.taken.add(theirs)
      await load(true)
      expect(asked()).toBe(0)
      // They have sent it, of which this window's own list of entries knows nothing.
      vi.spyOn(KeyValueStore.current, 'readAnew').mockResolvedValue(null)
      phone.turns.free(theirs)
      await turn()
      expect([asked(), keptGreetings.mine()]).toEqual([0, []])
    })
  })

  test.each([
    ['could not be reached', 1, 'unconnected'],
    ['refuses the user later on', 0, 'blocked'],
  ] as const)('while messaging %s a greeting costs nothing', async (_, failure, status) => {
    if (failure) engine.fail('connect', failure, 3)
    vi.useFakeTimers()
    await Promise.all([imManager.connect(), vi.advanceTimersByTimeAsync(5000)])
    vi.useRealTimers()
    engine.setStatus(status)
    await firstPage(1)
    await strikeUpFromHomeCard(cardOf(1), mounted)
    expect([server.asked, shown()]).toEqual([[], [1]])
    expect(showToast).toHaveBeenCalledExactlyOnceWith('当前连接不可用，请检查网络设置~')

    engine.setStatus('connecting')
    void strikeUpFromHomeCard(cardOf(1), mounted)
    await next(CHAT_UP)
  })

  test('a paid greeting waits for messaging, also over a restart, and goes out once', async () => {
    await firstPage(1)
    const tap = strikeUpFromHomeCard(cardOf(1), mounted)
    ;(await next(CHAT_UP)).answer({ content: '你好呀' })
    await tap
    expect(engine.sent).toEqual([])
    await imManager.connect()
    expect(imStatus.state).toBe('connected')
    await Promise.all([sendKeptGreetings(), sendKeptGreetings()])
    await sendKeptGreetings()
    expect(engine.sent.map(({ targetId, content }) => [targetId, content])).toEqual([
      ['1', { kind: 'text', text: '你好呀' }],
    ])
  })

  test('a greeting whose sender logs out before the answer costs the next user nothing', async () => {
    await firstPage(1)
    void strikeUpFromHomeCard(cardOf(1), mounted)
    const request = await next(CHAT_UP)
    await handleLoginResult(sessionOf(8))
    request.fail(new TransportError('connectionError'))
    await turn()
    expect(server.asked.filter(({ path }) => path === CHAT_UP)).toEqual([])
  })

  test('a greeting that is paid while its sender logs out goes out with the next login', async () => {
    await firstPage(1)
    void strikeUpFromHomeCard(cardOf(1), mounted)
    const request = await next(CHAT_UP)
    await logoutLocally()
    request.answer({ content: '你好呀' })
    await turn()
    await handleLoginResult(sessionOf(8))
    await sendKeptGreetings()
    expect(engine.sent).toEqual([])
    await handleLoginResult(sessionOf(7))
    await imManager.connect()
    await sendKeptGreetings()
    expect(engine.sent.map(({ targetId }) => targetId)).toEqual(['1'])
  })

  test('somebody greeted while another greeting is on its way: each gets one', async () => {
    await imManager.connect()
    await firstPage(1, 2)
    const greet = async (userId: number) => {
      const tap = strikeUpFromHomeCard(cardOf(userId), mounted)
      ;(await next(CHAT_UP)).answer({ content: `你好${userId}` })
      await tap
    }
    const answers = engine.hold('send')
    await greet(1)
    await turn()
    await greet(2)
    await turn()
    answers.release()
    await turn()
    await sendKeptGreetings()
    expect(engine.sent.map(({ targetId }) => targetId)).toEqual(['1', '2'])
  })
})

describe('home configuration', () => {
  test('that could not be had at login comes with the next refresh of a list, and changes the app', async () => {
    startHome({ session: sessionOf(7), restored: false, signal: userScope.signal })
    ;(await next(INFO)).fail(new Error('offline'))
    await turn()
    expect(homeInfoProvider().state.phase).toBe('error')
    void list().refresh()
    ;(await next(INFO)).answer({ grayMode: 'True' })
    await turn()
    expect([homeInfoProvider().state.phase, grayMode().state]).toEqual(['data', true])
    // From then on it stays: its dialog would come again with each pull, or each day.
    void list().refresh()
    await beAway(24 * 60)
    expect(server.asked.map(({ path }) => path)).not.toContain(INFO)
  })

  test('an empty one is valid; texts have to be texts', () => {
    expect(HomeInfo.read({})).toMatchObject({
      videoMatch: null,
      featuresList: [],
      certGuide: null,
      showVideoTable: false,
      showAudioTable: true,
      showVideoRecomTable: true,
    })
    expect(HomeInfo.read({ showAudioTable: 'perhaps' }).showAudioTable).toBe(false)
    expect(HomeInfo.read({ showAudioTable: 1, redPacketCount: '12' })).toMatchObject({
      showAudioTable: true,
      redPacketCount: 12,
    })
    expect(() => HomeInfo.read({ showAdvertAward: true })).toThrow()
  })

  test('acts on what has changed; a dialog comes with each load', () => {
    const enqueue = vi.spyOn(popupQueue(), 'enqueue').mockImplementation(() => {})
    const queued = () => enqueue.mock.calls.splice(0).map(([{ order }]) => order)
    const guide = (content: string) => CertGuide.make({ content, iconUrl: 'a.png' })
    const first = HomeInfo.make({
      grayMode: true,
      showSignPopup: true,
      popupMsg: CommonDialogMsg.make({ content: '你好' }),
      certGuide: guide('去认证'),
    })
    applyHomeInfo(first, null)
    expect([grayMode().state, queued()]).toEqual([true, [3, 4]])

    certGuideClosedProvider().set(true)
    applyHomeInfo({ ...first, grayMode: false }, first)
    expect([grayMode().state, queued(), certGuideClosedProvider().state]).toEqual([false, [3], true])

    applyHomeInfo({ ...first, popupMsg: CommonDialogMsg.make(), certGuide: guide('再看看') }, first)
    expect([queued(), certGuideClosedProvider().state]).toEqual([[], false])
  })
})

test.each([
  [{ minAge: 20, maxAge: 30 }, '20～30'],
  [{ minAge: null, maxAge: 50 }, '18～50+'],
  [{ minAge: 40, maxAge: 25 }, rangeText(DEFAULT_AGES)],
  [{ minAge: 3, maxAge: 99 }, '18～50+'],
])('ages %j', (config, text) => {
  expect(rangeText(rangeOf(config))).toBe(text)
})
