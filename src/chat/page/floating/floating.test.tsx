// @vitest-environment happy-dom

import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { setAppForeground } from '~/core/appState'
import { KeyValueStore } from '~/core/KeyValueStore'
import { Value } from '~/core/Notifier'
import { buildConversationPreview } from '~/im/decode/buildConversationPreview'
import { DISPLAY } from '~/im/models/ChatMessage'
import { installFakePlatform } from '~/platform/fake/FakePlatform'
import { chatMessage, conversation } from '~/testing/messages'
import { ChatRiskInfo, GoldExpendIconVo, MessageDetailModel } from '../../models/MessageDetailModel'
import { QuickReplyBean } from '../../quickReplies/FastReplyBean'
import { type ChatDetailState, emptyChat } from '../../state/ChatDetailState'
import type { ChatPageActions } from '../ChatPageActions'
import { ChatRiskBanner } from './ChatRiskBanner'
import { formatCountdown, GoldExpendIcon } from './GoldExpendIcon'
import { nextUnread } from './NextMessageJump'
import { greetingsFor } from './QuickReplyStrip'

beforeEach(async () => {
  installFakePlatform()
  KeyValueStore.reset()
  await KeyValueStore.instance()
  vi.useFakeTimers()
})
afterEach(() => {
  vi.useRealTimers()
  cleanup()
})

/** Makes a chat with these details from the service. */
const chatWith = (detail: Partial<MessageDetailModel>) => {
  const state = new Value<ChatDetailState>({ ...emptyChat, detail: MessageDetailModel.make(detail) })
  return Object.assign(state, { tell: (more: typeof detail) => state.set(chatWith(more).state) })
}
const pass = (seconds: number) => act(() => vi.advanceTimersByTime(seconds * 1000))

test.each([
  [0, '0小时00分'],
  [59, '0小时00分'],
  [3660, '1小时01分'],
  [90_000, '25小时00分'],
])('%i seconds are %s', (seconds, text) => expect(formatCountdown(seconds)).toBe(text))

test('an offer runs out by the clock, whatever is loaded meanwhile; another picture is another offer', () => {
  const offer = (picUrl: string, bottomContent = '130') => ({
    goldExpendIconVo: GoldExpendIconVo.make({ picUrl, bottomContent }),
  })
  const chat = chatWith(offer('a.png'))
  const closed = vi.fn()
  render(<GoldExpendIcon chat={chat as never} onClose={closed} />)
  const shown = () => screen.queryByText(/剩余/)?.textContent
  expect(shown()).toBe('剩余0小时02分')
  pass(60)
  act(() => chat.tell(offer('a.png', '9000')))
  expect(shown()).toBe('剩余0小时01分')
  pass(60)
  pass(9)
  expect(shown()).toBe('剩余0小时00分')
  pass(1)
  expect(shown()).toBeUndefined()

  act(() => chat.tell(offer('b.png')))
  expect(shown()).toBe('剩余0小时02分')
  act(() => setAppForeground(false))
  vi.setSystemTime(Date.now() + 3_600_000)
  act(() => setAppForeground(true))
  expect(shown()).toBeUndefined()

  act(() => chat.tell(offer('c.png')))
  expect(shown()).toBe('剩余0小时02分')
  fireEvent.click(screen.getByLabelText('关闭金币膨胀'))
  act(() => chat.tell(offer('d.png')))
  expect([shown(), closed.mock.calls.length]).toEqual([undefined, 1])
})

test('a warning that was closed stays away for the day, in every chat', () => {
  const page = () => ({ chat: chatWith({ riskInfo: ChatRiskInfo.make({ content: ' 谨防诈骗 ' }) }) })
  const banners = [page(), page()].map((one, at) => (
    <ChatRiskBanner key={at} page={one as unknown as ChatPageActions} />
  ))
  const { rerender } = render(<main>{banners}</main>)
  const shown = () => screen.queryAllByText('谨防诈骗').length
  expect(shown()).toBe(2)
  fireEvent.click(screen.getAllByLabelText('关闭安全提醒')[0]!)
  expect(shown()).toBe(0)
  vi.setSystemTime(Date.now() + 24 * 3_600_000)
  rerender(<ChatRiskBanner page={page() as unknown as ChatPageActions} />)
  expect(shown()).toBe(1)
})

test('greetings are offered until the user has written something', () => {
  const detail = MessageDetailModel.make({
    showSystemReply: true,
    quickReplyTextList: [QuickReplyBean.make({ content: '你好' })],
  })
  const own = (simulate: boolean) => chatMessage({ displayKind: DISPLAY.own, business: { simulate } })
  const offered = (...messages: ReturnType<typeof own>[]) => greetingsFor({ detail, messages })?.length
  expect([offered(), offered(chatMessage(), own(true)), offered(own(false))]).toEqual([1, 1, undefined])
  expect(greetingsFor({ detail: { ...detail, showSystemReply: false }, messages: [] })).toBeNull()
})

test('the next unread conversation is never the open one', () => {
  const row = (targetId: string, unreadCount: number) =>
    buildConversationPreview(conversation({ targetId, unreadCount }))
  const rows = [row('7', 0), row('8', 2), row('9', 1)]
  expect(nextUnread(rows, '8')?.conversation.targetId).toBe('9')
  expect(nextUnread(rows, '1')?.conversation.targetId).toBe('8')
  expect(nextUnread(rows.slice(0, 2), '8')).toBeUndefined()
})
