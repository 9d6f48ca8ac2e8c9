// @vitest-environment happy-dom
import { screen } from '@testing-library/react'
import { beforeEach, expect, test, vi } from 'vitest'
import { Value } from '~/core/Notifier'
import { installFakePlatform } from '~/platform/fake/FakePlatform'
import { drawPage, pass, tapWhileScrolling } from '~/testing/drawnPage'
import { chatMessage, PEER } from '~/testing/messages'
import { stubSizes } from '~/testing/stubSizes'
import { ChatMessageListView, type MessageSource } from './ChatMessageListView'
import type { MessageActions } from './MessageActions'

type ChatState = MessageSource['state']

const actions = { onPeerAvatarTap: vi.fn() }

beforeEach(() => {
  vi.useFakeTimers()
  installFakePlatform()
  stubSizes()
})

async function drawChat(given: Partial<ChatState>) {
  const state: ChatState = { messages: [], detail: null, isLoadingMore: false, hasMore: false, ...given }
  const chat = Object.assign(new Value(state), { targetId: PEER, loadHistoryMessages: async () => {} })
  const profile = <p>同城</p>
  await drawPage(
    <ChatMessageListView chat={chat} actions={actions as unknown as MessageActions} profile={profile} />,
  )
  return chat
}

test('a message takes taps while the list scrolls, as it does with each new message', async () => {
  await drawChat({ messages: [chatMessage()] })
  await tapWhileScrolling('对方的主页')
  expect(actions.onPeerAvatarTap).toHaveBeenCalled()
})

test('an empty chat shows the other as soon as it is known to be empty, while a load still pauses', async () => {
  const chat = await drawChat({ isLoadingMore: true, hasMore: true })
  expect([screen.queryByText('加载中..'), screen.queryByText('同城')]).toEqual([expect.anything(), null])
  chat.set({ ...chat.state, hasMore: false })
  await pass()
  expect([screen.queryByText('加载中..'), screen.queryByText('同城')]).toEqual([null, expect.anything()])
})
