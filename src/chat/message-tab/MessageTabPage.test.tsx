// @vitest-environment happy-dom
import '~/im/testMessaging'

import { act, cleanup, screen, within } from '@testing-library/react'
import { useState } from 'react'
import { beforeEach, expect, test, vi } from 'vitest'
import { announceVerified } from '~/account/verification/announceVerified'
import { callRecordList } from '~/call/records/CallRecordListNotifier'
import { insertRecord } from '~/call/records/insertCallRecord'
import { CallRecordListInfo, SingleCallRecord } from '~/call/records/SingleCallRecord'
import { setAppForeground } from '~/core/appState'
import { moments } from '~/core/moments'
import { conversationList } from '~/im/conversations/ConversationListNotifier'
import { logIn, takePhone, world } from '~/im/testMessaging'
import { TransportError } from '~/net/TransportError'
import { relationList } from '~/social/friends/RelationListNotifier'
import { drawPage, pass, tap } from '~/testing/drawnPage'
import { chatUser } from '~/testing/people'
import { CoveredContext, TabContext } from '~/ui/useShown'
import MessageTabPage from './MessageTabPage'

/** Who has called, the last one first, and whether the service takes a call as not seen yet. */
const calls = { from: [8], areMissed: false }
const PAGE = 20
let cover = (_: boolean) => {}
let showTab = (_: boolean) => {}

function Page() {
  const [covered, setCovered] = useState(false)
  const [isTabShown, setTabShown] = useState(true)
  cover = setCovered
  showTab = setTabShown
  return (
    <CoveredContext value={covered}>
      <TabContext value={isTabShown}>
        <MessageTabPage />
      </TabContext>
    </CoveredContext>
  )
}

beforeEach(async () => {
  Object.assign(calls, { from: [8], areMissed: false })
  world.answers.set('home', () => ({ callMark: calls.areMissed }))
  // Like any service, it learns that the user has seen their calls from the request for them.
  world.answers.set('list', (body) => {
    calls.areMissed = false
    const { offset } = body as { offset: number }
    const list = calls.from
      .slice(offset, offset + PAGE)
      .map((friendId) => SingleCallRecord.make({ friendId, friendName: `用户${friendId}` }))
    return CallRecordListInfo.write(
      CallRecordListInfo.make({ list, hasMore: offset + PAGE < calls.from.length }),
    )
  })
  // Pictures are not found.
  vi.stubGlobal('fetch', async () => new Response(null, { status: 404 }))
  await takePhone()
  await logIn()
  await drawPage(<Page />)
  return cleanup
})

async function missCall(userId: number): Promise<void> {
  Object.assign(calls, { from: [userId, ...calls.from], areMissed: true })
  await act(() => insertRecord(chatUser(userId), { callType: 'Voice', type: 'CANCEL' }))
  await pass()
}
const loadHome = () => act(() => conversationList().loadChatHome())
const hasDot = () => screen.queryByRole('img', { name: '有新内容' }) !== null
const callers = () => {
  const list = screen.getAllByRole('tabpanel', { hidden: true }).at(-1) ?? expect.fail()
  return within(list)
    .queryAllByText(/^用户/)
    .map(({ textContent }) => textContent)
}

test.each([
  ['another sub tab', () => tap('消息', 'tab'), () => tap(/^通话/, 'tab')],
  ['another page', () => act(async () => cover(true)), () => act(async () => cover(false))],
  [
    'another app',
    () => act(async () => setAppForeground(false)),
    () => act(async () => setAppForeground(true)),
  ],
])(
  'a call that is missed in %s has its dot until the user sees the list again',
  async (_, leave, comeBack) => {
    await tap('通话', 'tab')
    await leave()
    await missCall(9)
    await loadHome()
    expect(hasDot()).toBe(true)
    await comeBack()
    await pass()
    expect([hasDot(), calls.areMissed]).toEqual([false, false])
    expect(callers()).toEqual(['用户9', '用户8'])
  },
)

test('a call that is missed before the eyes of the user stands on top of the list, and has no dot', async () => {
  await tap('通话', 'tab')
  await missCall(9)
  await loadHome()
  expect([callers(), hasDot()]).toEqual([['用户9', '用户8'], false])
})

test.each([
  ['calls', '通话', callRecordList],
  ['friends', '好友', relationList],
])(
  'whoever comes back from another page or main tab stays in the %s that are loaded',
  async (_, tab, list) => {
    calls.from = Array.from({ length: 2 * PAGE }, (_, i) => i + 1)
    world.answers.set('linkInfo', (body) => {
      const { offset } = body as { offset: number }
      const linkList = calls.from.slice(offset, offset + PAGE).map((userId) => ({ userId }))
      return { linkList, hasMore: offset === 0 }
    })
    await tap(tab, 'tab')
    await act(() => list().loadMore())
    for (const [leave, comeBack] of [
      [() => cover(true), () => cover(false)],
      [() => showTab(false), () => showTab(true)],
    ] as const) {
      await act(async () => leave())
      await act(async () => comeBack())
      await pass()
      expect(list().state.items).toHaveLength(2 * PAGE)
    }
  },
)

test('a list that could not be loaded does not load unseen once the network is back', async () => {
  const answer = world.answers.get('list') ?? expect.fail()
  world.answers.set('list', () => {
    throw new TransportError('connectionError')
  })
  await tap('通话', 'tab')
  await tap('消息', 'tab')
  world.answers.set('list', answer)
  await missCall(9)
  await act(() => moments.networkBack.run())
  await loadHome()
  expect(hasDot()).toBe(true)
})

test('whoever had no close friends finds the first one when they come back to the list', async () => {
  world.answers.set('linkInfo', () => ({}))
  await tap('好友', 'tab')
  screen.getByText(/^暂无密友/)
  await act(async () => cover(true))
  world.answers.set('linkInfo', () => ({ linkList: [{ userId: 8, nickname: '阿树' }] }))
  await act(async () => cover(false))
  await pass()
  screen.getByText('阿树')
})

test('whoever has won a close friend on another main tab finds them among the others', async () => {
  const linkList = [{ userId: 8, nickname: '阿树' }]
  world.answers.set('linkInfo', () => ({ linkList }))
  await tap('好友', 'tab')
  await act(async () => showTab(false))
  linkList.unshift({ userId: 9, nickname: '小林' })
  await act(async () => showTab(true))
  await pass()
  screen.getByText('小林')
})

test.each<[string, () => unknown]>([
  ['has signed in for the day', () => moments.signedIn.run()],
  ['has shown their face', announceVerified],
  ['has bought coins', () => moments.coinsBought.run()],
])('whoever %s is no longer told to above the conversations', async (_, finish) => {
  const entry = { type: 'PBBANK_TEXT', title: '每日任务' }
  world.answers.set('home', () => ({ actReceiveMessages: [entry] }))
  await loadHome()
  screen.getByText('每日任务')
  await act(async () => cover(true))
  world.answers.set('home', () => ({}))
  await act(async () => void finish())
  await act(async () => cover(false))
  await pass()
  expect(screen.queryByText('每日任务')).toBeNull()
})

test('the dot at the friends goes when the user comes to them, also while their list loads', async () => {
  cleanup()
  world.answers.set('home', () => ({ intimateOnline: true }))
  world.answers.set('linkInfo', () => new Promise(() => {}))
  await takePhone()
  await logIn()
  await drawPage(<Page />)
  expect(hasDot()).toBe(true)
  // As a swipe does, which draws the list on its way.
  void relationList().load()
  await tap(/^好友/, 'tab')
  expect(hasDot()).toBe(false)
})
