// @vitest-environment happy-dom
// Imported first: puts a stand-in in place of all requests.
import './testPages'

import { act, screen, waitFor } from '@testing-library/react'
import { beforeEach, expect, test, vi } from 'vitest'
import { AiHallRobot } from '~/ai/models/AiHallRobot'
import { SingleCallRecord } from '~/call/records/SingleCallRecord'
import { userIdProvider, userTokenProvider } from '~/core/session'
import { shell } from '~/core/shell'
import { HomeUserCard } from '~/home/lists/HomeUserCard'
import { pageStack } from '~/navigation/navigation'
import { ApiError } from '~/net/ApiError'
import { FateHistoryItem } from '~/social/fate/fateApi'
import { ContactUser } from '~/social/friends/ContactUser'
import { VisitorItem } from '~/social/visitors/VisitorItem'
import { homeCard } from '~/testing/people'
import { answers, asked, drawApp, open, tap } from './testPages'

const COMPANION = 1_000_000_001

beforeEach(() => {
  userIdProvider.set(7)
  userTokenProvider.set('t')
  asked.length = 0
  drawApp()
})

const name = '阿树'
const visitor = VisitorItem.write(VisitorItem.make({ userId: 8, nickName: name, visitCount: 3 }))
const match = FateHistoryItem.write(FateHistoryItem.make({ userId: 8, marriageIndex: '96' }))
const friend = ContactUser.write(ContactUser.make({ userId: 8, nickname: name, num: 5 }))
const call = SingleCallRecord.write(
  SingleCallRecord.make({ friendId: 8, friendName: name, callType: 'Video' }),
)
const card = HomeUserCard.write(homeCard(8, { nickname: name }))
const companion = AiHallRobot.write(AiHallRobot.make({ robotId: COMPANION, nickName: name }))

test.each([
  ['/visitor', 'visitLog', { list: [visitor] }, /阿树/, '/personal-home/8'],
  ['/fate-history', 'log', { list: [match] }, '聊一聊', '/chat/8'],
  ['/contacts', 'linkInfo', { linkList: [friend] }, /阿树/, '/personal-home/8'],
  ['/contacts', 'linkInfo', { linkList: [friend] }, '私聊', '/chat/8'],
  ['/call-records', 'list', { list: [call] }, /阿树/, '/personal-home/8'],
  ['/ai-hall', 'list', { list: [companion] }, name, `/personal-home/${COMPANION}`],
  ['/ai-hall', 'list', { list: [companion] }, '聊天', `/chat/${COMPANION}`],
])(
  'on %s (%s) a tap on somebody leads to that very person: %#',
  async (page, question, answer, tapped, path) => {
    answers.set(question, () => answer)
    await open(page)
    await tap(tapped)
    await waitFor(() => expect(pageStack.top?.path).toBe(path))
  },
)

test.each([
  ['a past call', '/call-records', 'list', call, '视频'],
  ['a card of video dating', '/video-dating', 'recommend', card, '和阿树视频通话'],
])('%s leads to the price of a call with the same person', async (_, page, question, somebody, button) => {
  answers.set(question, () => ({ list: [somebody] }))
  await open(page)
  await tap(button)
  await waitFor(() => expect(asked).toContainEqual(['priceV3', expect.objectContaining({ friendId: 8 })]))
})

test('no membership is sold for a matchmaker whom the service does not have', async () => {
  answers.set('matchmaker', () => ({}))
  await open('/matchmaker')
  await screen.findByText('进入心动匹配')
  await waitFor(() => expect(screen.queryByText('进入红娘1对1咨询')).toBeNull())
})

test('who asks for a matchmaker that could not be loaded reads why', async () => {
  const refusal = new ApiError(400, '红娘休息中')
  answers.set('matchmaker', () => Promise.reject(refusal))
  const tell = vi.spyOn(shell, 'actionFailed').mockImplementation(() => {})
  await open('/matchmaker')
  await tap('进入红娘1对1咨询')
  await waitFor(() => expect(tell).toHaveBeenCalledWith(refusal))
})

test.each([
  [true, '/chat/9'],
  [false, '/matchmaker'],
])('the matchmaker answers members alone: %s', async (vip, path) => {
  answers.set('matchmaker', () => ({ matchmakerUserId: 9, vip, matchmakerHeadPic: 'a.jpg' }))
  answers.set('v2', () => ({}))
  await open('/matchmaker')
  await waitFor(() => expect(document.querySelector('img[src*="a.jpg"]')).not.toBeNull())
  await tap('进入红娘1对1咨询')
  if (!vip) await waitFor(() => expect(asked.map(([question]) => question)).toContain('v2'))
  await waitFor(() => expect(pageStack.top?.path).toBe(path))
})

test('the own home page has the post that was written on a page above it', async () => {
  answers.set('homePage', () => ({ latestPostPic: ['a.jpg'], postNum: 1 }))
  await open('/personal-home/7')
  await screen.findByText('动态(1)')
  answers.set('homePage', () => ({ latestPostPic: ['b.jpg', 'a.jpg'], postNum: 2 }))
  await open('/my-dynamic')
  await act(async () => pageStack.pop())
  await screen.findByText('动态(2)')
})
