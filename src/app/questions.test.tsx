// @vitest-environment happy-dom
// Imported first: puts a stand-in in place of all requests.
import './testPages'

import { fireEvent, screen, waitFor } from '@testing-library/react'
import { beforeEach, expect, test } from 'vitest'
import { aiVoiceCall } from '~/ai/call/AiVoiceCallSession'
import { AiMyRobot } from '~/ai/models/AiHallRobot'
import { CallUser, NetCallBean } from '~/call/models/NetCallBean'
import { callProvider } from '~/call/state/CallProvider'
import { isLoggedInProvider, userIdProvider, userTokenProvider } from '~/core/session'
import { ContactUser } from '~/social/friends/ContactUser'
import { answers, asked, drawApp, open, tap } from './testPages'

beforeEach(() => {
  userIdProvider.set(7)
  userTokenProvider.set('t')
  isLoggedInProvider.set(true)
  asked.length = 0
  drawApp()
})

const press =
  (...names: string[]) =>
  async () => {
    for (const name of names) await tap(name)
  }

test.each<[string, begin: () => unknown, ask: () => Promise<void>, yes: string, request: string]>([
  [
    'a friend is removed',
    async () => {
      const friend = ContactUser.make({ userId: 8, nickname: '阿树' })
      answers.set('linkInfo', () => ({ linkList: [ContactUser.write(friend)] }))
      await open('/contacts')
    },
    async () => {
      const friend = await screen.findByText('阿树')
      fireEvent.pointerDown(friend, { button: 2 })
      fireEvent.contextMenu(friend)
      await tap('删除密友')
    },
    '确定',
    'dismiss',
  ],
  [
    'an own companion is deleted',
    async () => {
      const robot = AiMyRobot.make({ robotId: 1_000_000_001, nickName: '阿树' })
      answers.set('myRobots', () => ({ robotList: [AiMyRobot.write(robot)] }))
      await open('/ai-my')
    },
    press('阿树的更多操作', '删除'),
    '删除',
    'delete',
  ],
  [
    'a call ends',
    async () => {
      const call = { callId: 81, channelId: 'c', token: 't', callerInfo: CallUser.make({ userId: 8 }) }
      callProvider().setIncomingCallInfo(NetCallBean.make(call), false)
      await open('/phone-call')
      await waitFor(() => expect(callProvider().state.phase).toBe('accepted'))
    },
    press('挂断'),
    '确定',
    'hangUp',
  ],
  [
    'a call with a companion ends',
    async () => {
      answers.set('create', () => ({ callId: 83 }))
      await aiVoiceCall().startVoiceCall(1_000_000_001)
      await open('/ai-audio-call')
    },
    press('挂断'),
    '确定',
    'hangUp',
  ],
  ['the user is logged out', () => {}, press('退出登录'), '确定', 'logout'],
  [
    'a new user has a sex for good',
    async () => {
      isLoggedInProvider.set(false)
      await open('/fill-information?confirmSex=true')
      fireEvent.change(await screen.findByLabelText('昵称'), { target: { value: '阿树' } })
    },
    press('开始交友'),
    '确定',
    'initInfo',
  ],
])('a slip does no harm: before %s, the user is asked', async (_, begin, ask, yes, request) => {
  await begin()
  const isDone = () => asked.some(([name]) => name === request)
  await ask()
  await tap('取消')
  await ask()
  expect(isDone()).toBe(false)
  await tap(yes)
  await waitFor(() => expect(isDone()).toBe(true))
})

test('nobody shows their face before they have agreed to that', async () => {
  await open('/real-people-auth')
  for (const [answer, isAsked] of [
    ['不同意', false],
    ['同意', true],
  ] as const) {
    await tap('马上认证')
    await tap(answer)
    await waitFor(() => expect(asked.some(([name]) => name === 'v2')).toBe(isAsked))
  }
})
