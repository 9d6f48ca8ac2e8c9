// @vitest-environment happy-dom
// Imported first: puts stand-ins in place of modules that the others load.
import '../testMessaging'

import { createEvent, fireEvent, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { push } from '~/navigation/navigation'
import { drawPage, pass, tapWhileScrolling } from '~/testing/drawnPage'
import { stubSizes } from '~/testing/stubSizes'
import { logIn, takePhone, world } from '../testMessaging'
import { ConversationListView } from './ConversationListView'

test.each([
  ['systemNoticeSender', /^系统通知/, '/system-message-list/systemNoticeSender'],
  ['8', /^用户8.*在吗/, '/chat/8?nickname=%E7%94%A8%E6%88%B78'],
  ['8', '用户8的主页', '/personal-home/8'],
])(
  'the row of %s leads to them, also in a list that scrolls: a tap on %o',
  async (targetId, name, location) => {
    stubSizes()
    await takePhone()
    await logIn()
    await pass(1000)
    world.engine.receive({ targetId, content: '在吗' })
    await pass(1000)
    await drawPage(<ConversationListView />)
    await tapWhileScrolling(name)
    expect(vi.mocked(push).mock.lastCall?.[0]).toBe(location)
  },
)

test('a tap just after a new message has moved the rows opens the chat that was there before', async () => {
  stubSizes()
  await takePhone()
  await logIn()
  await drawPage(<ConversationListView />)
  for (const targetId of ['8', '9', '8']) {
    await pass(2000)
    world.engine.receive({ targetId, content: '在吗' })
  }
  await pass(400)
  const first = screen.getAllByRole('button', { name: /在吗/ })[0] ?? expect.fail()
  expect(first.textContent).toContain('用户8')
  // A slow phone tells of the finger long after it has come.
  const touch = createEvent.pointerDown(first)
  await pass(300)
  fireEvent(first, touch)
  fireEvent.pointerUp(first)
  fireEvent.click(first)
  expect(vi.mocked(push).mock.lastCall?.[0]).toContain('/chat/9')
  await pass(600)
  fireEvent.click(first)
  expect(vi.mocked(push).mock.lastCall?.[0]).toContain('/chat/8')
})

test('the list goes on after a scroll that began on a card which has left the page meanwhile', async () => {
  stubSizes()
  await takePhone()
  world.answers.set('home', () => ({
    actReceiveMessages: ['签到', '活动'].map((title) => ({ type: 'PBBANK_TEXT', title })),
  }))
  await logIn()
  await drawPage(<ConversationListView />)
  for (const targetId of ['8', '9']) {
    await pass(2000)
    world.engine.receive({ targetId, content: '在吗' })
  }
  await pass(2000)
  const firstRow = () => screen.getAllByRole('button', { name: /在吗/ })[0]?.textContent
  const card = screen.getAllByRole('button', { name: /签到|活动/ })[0] ?? expect.fail()
  fireEvent.pointerDown(card)
  fireEvent.touchStart(card)
  fireEvent.pointerCancel(card)
  await pass(4000)
  expect(card.isConnected).toBe(false)
  world.engine.receive({ targetId: '8', content: '在吗' })
  await pass(2000)
  expect(firstRow()).toContain('用户9')
  fireEvent.touchEnd(card)
  await pass(600)
  expect(firstRow()).toContain('用户8')
})

test('a list that could not be read is not told as empty', async () => {
  await takePhone()
  world.engine.fail('getConversations', 30003, 1000)
  await logIn()
  await pass(60_000)
  await drawPage(<ConversationListView />)
  expect(document.body.textContent).toMatch(/会话加载失败(?!.*暂无消息)/)
})
