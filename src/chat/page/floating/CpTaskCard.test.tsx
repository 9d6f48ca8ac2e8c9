// @vitest-environment happy-dom
import { act, cleanup, render, screen } from '@testing-library/react'
import { beforeEach, expect, test, vi } from 'vitest'
import { KeyValueStore } from '~/core/KeyValueStore'
import { Value } from '~/core/Notifier'
import { userScope } from '~/core/userScope'
import { publishServerEvent } from '~/im/events/serverEvents'
import { installFakePlatform } from '~/platform/fake/FakePlatform'
import { CpGuideInfo, SingleCpTask } from '~/social/cp/CpGuideInfo'
import { MessageDetailModel } from '../../models/MessageDetailModel'
import { start } from '../../start'
import { CpTaskCard } from './CpTaskCard'

let taskInfo: SingleCpTask | null
vi.mock('~/net/sendApiRequest', () => ({
  sendApiRequest: async () => CpGuideInfo.write(CpGuideInfo.make({ taskInfo })),
}))

const pass = (seconds = 0) => act(() => vi.advanceTimersByTimeAsync(seconds * 1000))
const shown = () => screen.queryByRole('region', { name: '好友任务' })?.querySelector('b')?.textContent

/** Opens the chat with a friend. Gives a function with which the service says whether they are close. */
function open() {
  cleanup()
  const chat = new Value<{ detail: MessageDetailModel | null }>({ detail: null })
  render(<CpTaskCard chat={Object.assign(chat, { targetIdNumber: 8 }) as never} />)
  return async (cp: boolean) => {
    act(() => chat.set({ detail: MessageDetailModel.make({ cp }) }))
    await pass()
  }
}

/** Starts the app anew, with the same login. */
function restart(): void {
  cleanup()
  userScope.end()
  start()
}

beforeEach(async () => {
  vi.useFakeTimers()
  installFakePlatform()
  KeyValueStore.reset()
  await KeyValueStore.instance()
  taskInfo = SingleCpTask.make({ taskCode: 'Chat', taskName: '聊天', nowCount: 1, totalCount: 3, ttl: 60 })
  restart()
  await open()(true)
  expect(shown()).toBe('聊天（1/3）')
  restart()
})

const change = (nowCount: number) =>
  publishServerEvent('CpTaskChange', { taskCode: 'Chat', nowCount, totalCount: 3, userIds: [7, 8] })

test('the last task of a close friend stands in their chat at once, until its time there is over', async () => {
  change(2)
  const answer = open()
  expect(shown()).toBe('聊天（2/3）')
  await answer(true)
  expect(shown()).toBe('聊天（1/3）')
  await pass(60)
  expect(shown()).toBeUndefined()
  open()
  expect(shown()).toBe('聊天（1/3）')
})

test('a task for a month stays', async () => {
  taskInfo = SingleCpTask.make({ taskName: '聊天', totalCount: 3, ttl: 30 * 86_400 })
  await open()(true)
  await pass(1)
  expect(shown()).toBe('聊天（0/3）')
})

test.each([
  ['was done while their chat was closed', () => change(3)],
  [
    'is no longer there',
    () => {
      taskInfo = null
      return open()(true)
    },
  ],
  ['was for people who are no longer close', () => open()(false)],
])('a task that %s is not shown again', async (_, end) => {
  await end()
  restart()
  open()
  expect(shown()).toBeUndefined()
})
