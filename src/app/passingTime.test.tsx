// @vitest-environment happy-dom
// Imported first: puts a stand-in in place of all requests.
import './testPages'

import { act, fireEvent, render, screen, waitFor } from '@testing-library/react'
import type { ReactNode } from 'react'
import { afterEach, expect, test, vi } from 'vitest'
import { showAiCall, showAiChatPaySheet } from '~/ai/public'
import { startCallWithPriceSheet } from '~/call/public'
import { CallRecordRow } from '~/call/records/CallRecordRow'
import { SingleCallRecord } from '~/call/records/SingleCallRecord'
import { ChatMessageItem } from '~/chat/rows/ChatMessageItem'
import { chatPeople } from '~/chat/rows/ChatPeople'
import type { RowActions } from '~/chat/rows/MessageActions'
import { setAppForeground } from '~/core/appState'
import { Post } from '~/feed/models/Post'
import { PostItem } from '~/feed/posts/PostItem'
import { applyHomeInfo } from '~/home/info/applyHomeInfo'
import { HomeInfo } from '~/home/info/HomeInfo'
import { conversationList } from '~/im/conversations/ConversationListNotifier'
import { buildConversationPreview } from '~/im/decode/buildConversationPreview'
import { ConversationRow } from '~/im/views/ConversationRow'
import { NoticeTime } from '~/im/views/notices/SystemNoticeItem'
import { goMainTab } from '~/navigation/goMainTab'
import { popupQueue } from '~/navigation/PopupQueue'
import { MineFrame } from '~/profile/mine/MineFrame'
import { showIntimacyCalendarSheet } from '~/social/public'
import { chatMessage, conversation, PEER, received } from '~/testing/messages'
import { showRechargeFastBottomSheet, showSignInPopup } from '~/wallet/public'
import { answers, drawApp, open, tap } from './testPages'

const evening = new Date('2026-06-16T23:50:00').getTime()
const message = chatMessage({ showTime: true, sdkMessage: received('你好', { sentTime: evening }) })
const post = Post.make({ postId: 1, nickname: '阿树', postTime: String(evening) })
const nothing = () => {}

afterEach(() => {
  setAppForeground(true)
  vi.useRealTimers()
})

const views: [string, ReactNode, string, string, string][] = [
  [
    'a chat',
    <ChatMessageItem key="" message={message} people={chatPeople(null, PEER)} actions={{} as RowActions} />,
    '23:50',
    '昨天 23:50',
    '星期二 23:50',
  ],
  [
    'the message list',
    <ConversationRow
      key=""
      preview={buildConversationPreview(conversation({ operationTime: evening }))}
      {...{ muted: false, draft: null, onTap: nothing, onAvatarTap: nothing, onLongPress: nothing }}
    />,
    '5分钟前',
    '15分钟前',
    '06-16 23:50',
  ],
  [
    'the feed',
    <PostItem key="" post={post} position={0} hasChat={false} onLike={nothing} />,
    '5分钟前',
    '15分钟前',
    '06-16 23:50',
  ],
  ['notices', <NoticeTime key="" message={message} />, '5分钟前', '15分钟前', '06-16 23:50'],
  [
    'the calls',
    <CallRecordRow
      key=""
      record={SingleCallRecord.make({ createTime: evening })}
      {...{ onTap: nothing, onLongPress: nothing, onCall: nothing }}
    />,
    '23:50',
    '昨天 23:50',
    '星期二 23:50',
  ],
]
test.each(views)(
  'times go on in %s, and are right when the user comes back after days',
  (_, view, ...seen) => {
    vi.useFakeTimers({ now: evening + 5 * 60_000, toFake: ['Date', 'setInterval', 'clearInterval'] })
    const { container, unmount } = render(view)
    const [atFirst, pastMidnight, daysLater] = seen
    expect(container.textContent).toContain(atFirst)
    act(() => void vi.advanceTimersByTime(10 * 60_000))
    expect(container.textContent).toContain(pastMidnight)

    act(() => setAppForeground(false))
    expect(vi.getTimerCount()).toBe(0)
    vi.setSystemTime(evening + 5 * 86_400_000)
    act(() => setAppForeground(true))
    expect(container.textContent).toContain(daysLater)
    unmount()
    expect(vi.getTimerCount()).toBe(0)
  },
)

test('the calendar of close friends marks the day that it is in China, also when it stays open past midnight', async () => {
  vi.useFakeTimers({ now: Date.UTC(2026, 2, 30, 15, 55), toFake: ['Date', 'setInterval', 'clearInterval'] })
  answers.set('clockInfo', () => ({ clockMonth: '2026-3', monthList: ['2026-3'] }))
  drawApp()
  await act(async () => void showIntimacyCalendarSheet(8, new AbortController().signal))
  const today = await screen.findByText('今天')
  const days = [today.previousSibling?.textContent, today.nextSibling?.textContent]
  act(() => void vi.advanceTimersByTime(10 * 60_000))
  expect([days, screen.getByText('今天').previousSibling?.textContent]).toEqual([['29', '31'], '30'])
})

test('the tasks and the own page are those of today when the user comes back in the morning', async () => {
  const sleep = async () => {
    act(() => setAppForeground(false))
    answers.set('homeV2', tasks('Doing'))
    answers.set('myInfo', () => ({ userBasic: { nickname: '早上' } }))
    await act(async () => setAppForeground(true))
  }
  const tasks = (taskStatus: string) => () => ({
    typeList: [{ taskType: 'Day', taskList: [{ taskCode: 'Sign', taskName: '每日签到', taskStatus }] }],
  })
  answers.set('homeV2', tasks('Finish'))
  answers.set('myInfo', () => ({ userBasic: { nickname: '晚上' } }))

  drawApp()
  await open('/task-center')
  await screen.findByRole('button', { name: '每日签到：已完成' })
  await sleep()
  await screen.findByRole('button', { name: '每日签到：去完成' })

  answers.set('myInfo', () => ({ userBasic: { nickname: '晚上' } }))
  render(<MineFrame>{({ userBasic }) => <b>{userBasic?.nickname}</b>}</MineFrame>)
  await screen.findByText('晚上')
  await sleep()
  await screen.findByText('早上')
})

test('whoever has the sign-in open when the service asks for it is not asked once more after it', async () => {
  const dialogs = () => screen.queryAllByRole('dialog', { name: '每日签到' })
  drawApp()
  void showSignInPopup()
  await waitFor(() => expect(dialogs()).toHaveLength(1))
  applyHomeInfo(HomeInfo.make({ showSignPopup: true }), null)
  let hasRest = false
  popupQueue().enqueue({ order: 5, show: async () => (hasRest = true) })
  await tap('关闭')
  await waitFor(() => expect([dialogs(), hasRest]).toEqual([[], true]))
})

test('the message tab knows of those who have visited the user meanwhile', async () => {
  const visits = () => conversationList().state.chatHome?.visitCnt
  answers.set('home', () => ({ visitCnt: 2 }))
  drawApp()
  await act(async () => goMainTab('message'))
  await waitFor(() => expect(visits()).toBe(2))
  act(() => setAppForeground(false))
  answers.set('home', () => ({ visitCnt: 9 }))
  await act(async () => setAppForeground(true))
  await waitFor(() => expect(visits()).toBe(9))
})

test.each<[string, location: string, name: string, (onlineStatus: string) => object]>([
  ['friends', '/contacts', 'linkInfo', (onlineStatus) => ({ linkList: [{ userId: 8, onlineStatus }] })],
  [
    'people to meet by video',
    '/video-dating',
    'recommend',
    (onlineStatus) => ({ list: [{ userId: 8, onlineStatus, onlineStatusText: '' }] }),
  ],
])('of %s it is told who is online now when the user comes back in the morning', async (...row) => {
  const [, location, name, people] = row
  const isOnline = () => document.querySelector('[data-online="true"]') !== null
  vi.useFakeTimers({ toFake: ['Date'] })
  answers.set(name, () => people('Online'))
  drawApp()
  await open(location)
  await waitFor(() => expect(isOnline()).toBe(true))
  act(() => setAppForeground(false))
  answers.set(name, () => people('Offline'))
  vi.setSystemTime(Date.now() + 8 * 3_600_000)
  await act(async () => setAppForeground(true))
  await waitFor(() => expect(isOnline()).toBe(false))
})

test('visitors say how long ago they came when the user comes back in the morning', async () => {
  vi.useFakeTimers({ toFake: ['Date'] })
  const visit = (visitTime: string) => () => ({ list: [{ userId: 8, visitCount: 1, visitTime }] })
  answers.set('visitLog', visit('刚刚'))
  drawApp()
  await open('/visitor')
  await screen.findByText('刚刚')
  act(() => setAppForeground(false))
  answers.set('visitLog', visit('8小时前'))
  vi.setSystemTime(Date.now() + 8 * 3_600_000)
  await act(async () => setAppForeground(true))
  await screen.findByText('8小时前')
})

test.each([
  ['/dynamic-square', 'list'],
  ['/circle-dynamic/3', 'postList'],
])('whoever comes back to the top of %s has the newest posts, others their place', async (location, name) => {
  vi.useFakeTimers({ toFake: ['Date'] })
  const comeBackTo = async (content: string) => {
    act(() => setAppForeground(false))
    answers.set(name, () => ({ postList: [{ postId: content.length, content }] }))
    vi.setSystemTime(Date.now() + 8 * 3_600_000)
    await act(async () => setAppForeground(true))
  }
  await comeBackTo('晚安')
  drawApp()
  await open(location)
  await screen.findByText('晚安')
  await comeBackTo('早上好')
  const post = await screen.findByText('早上好')
  const list = post.closest('[data-scroller]') ?? expect.fail()
  list.scrollTop = 900
  fireEvent.scroll(list)
  await comeBackTo('又到晚上了')
  expect(screen.queryByText('早上好')).toBe(post)
})

const call = (desc: string) => ({
  priceList: [{ title: '视频通话', desc, action: 'Call', callType: 'Video' }],
})
const signedIn = (nowDaySigned: boolean) => ({ nowDayIndex: 2, nowDaySigned, taskInfo: '做任务' })
const card = (title: string) => ({ title, tplList: [{ tplId: 1, tplName: '3天', money: 12 }] })
const coins = (beans: number) => ({ beans, tplList: [{ tplId: 1, money: 6, beans: 60 }] })

test.each<[string, () => unknown, path: string, before: [object, RegExp], after: [object, RegExp]]>([
  [
    'the price of a call',
    () => startCallWithPriceSheet({ userId: 8, source: 'Chat', media: 'All' }),
    'priceV3',
    [call('240金币/分钟'), /240金币/],
    [call('300金币/分钟'), /300金币/],
  ],
  [
    'the price of a call with a companion',
    () => showAiCall(1_000_000_001),
    'price',
    [call('免费'), /免费/],
    [call('20金币/分钟'), /20金币/],
  ],
  [
    'a membership',
    () => open('/vip-center'),
    'v2',
    [{ opened: true, remainDays: 1, detail: '会员生效中' }, /会员生效中/],
    [{ detail: '开通会员' }, /未购买/],
  ],
  ['the daily sign-in', showSignInPopup, 'info', [signedIn(true), /做任务/], [signedIn(false), /签到领奖/]],
  [
    "a companion's card",
    () => showAiChatPaySheet(1_000_000_001),
    'tpl',
    [card('畅聊卡生效中'), /畅聊卡生效中/],
    [card('你们的专属畅聊卡'), /你们的专属畅聊卡/],
  ],
  [
    "the user's coins",
    () => showRechargeFastBottomSheet(),
    'recom',
    [coins(777), /^777$/],
    [coins(55), /^55$/],
  ],
])('%s that has ended meanwhile is no longer on offer when the user comes back', async (...row) => {
  const [, show, name, [before, offer], [after, renewed]] = row
  answers.set(name, () => before)
  drawApp()
  await act(async () => void show())
  await screen.findAllByText(offer)
  act(() => setAppForeground(false))
  answers.set(name, () => after)
  await act(async () => setAppForeground(true))
  await screen.findAllByText(renewed)
  expect(screen.queryAllByText(offer)).toEqual([])
})
