// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { Value } from '~/core/Notifier'
import { installFakePlatform } from '~/platform/fake/FakePlatform'
import { drawPage, tapWhileScrolling } from '~/testing/drawnPage'
import { chatMessage, PEER } from '~/testing/messages'
import { stubSizes } from '~/testing/stubSizes'
import { ChatMessageListView, type MessageSource } from './ChatMessageListView'
import type { MessageActions } from './MessageActions'

test('a message takes taps while the list scrolls, as it does with each new message', async () => {
  vi.useFakeTimers()
  installFakePlatform()
  stubSizes()
  const state = { messages: [chatMessage()], detail: null, isLoadingMore: false, hasMore: false }
  const chat = Object.assign(new Value<MessageSource['state']>(state), {
    targetId: PEER,
    loadHistoryMessages: async () => {},
  })
  const actions = { onPeerAvatarTap: vi.fn() }
  await drawPage(<ChatMessageListView chat={chat} actions={actions as unknown as MessageActions} />)
  await tapWhileScrolling('对方的主页')
  expect(actions.onPeerAvatarTap).toHaveBeenCalled()
})
