import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { imManager } from '~/im/connection/IMManager'
import { installFakePlatform } from '~/platform/fake/FakePlatform'
import { customContent, received } from '~/testing/messages'
import * as toast from '~/ui/feedback/toast'
import { EvidenceListNotifier } from './EvidenceListNotifier'

beforeEach(() => void installFakePlatform())
afterEach(() => vi.restoreAllMocks())

/** Fakes a chat with `texts` texts and later invitations, which the messaging service gives page by page. */
function chatOf(texts: number, invitations = 0) {
  const count = texts + invitations
  const chat = Array.from({ length: count }, (_, i) =>
    received(i < texts ? `第${i + 1}条` : customContent('MessageInvite', {}), {
      ...{ uid: `${i + 1}`, senderUserId: '7', targetId: '7', sentTime: i + 1 },
    }),
  )
  vi.spyOn(imManager, 'getHistoryMessages').mockImplementation(async (_, time = 0) => {
    const until = time || count
    return chat.slice(0, until).reverse().slice(0, 20)
  })
}
const open = (chosen: Parameters<EvidenceListNotifier['toggle']>[0][] = []) =>
  new EvidenceListNotifier('7', chosen, new AbortController().signal)

test('reads the whole chat, the oldest first and each message once', async () => {
  chatOf(45)
  const list = open()
  await list.load()
  expect(list.state.messages.map(({ localId }) => localId)).toEqual(
    Array.from({ length: 45 }, (_, i) => `${i + 1}`),
  )
  expect(list.state).toMatchObject({ loading: false, hasMore: false })
})

test('nobody can bury what they have written under other messages', async () => {
  chatOf(5, 1100)
  const list = open()
  await list.load()
  expect(list.state.messages).toHaveLength(5)
})

test('what was chosen before stays chosen, in the order of the chat', async () => {
  chatOf(5)
  const first = open()
  await first.load()
  const [one, , three] = first.state.messages
  first.toggle(three!)
  const again = open(first.result())
  await again.load()
  again.toggle(one!)
  expect(again.result().map(({ localId }) => localId)).toEqual(['1', '3'])
  again.toggleAll()
  expect([again.result().length, again.allChosen]).toEqual([5, true])
  again.toggleAll()
  expect(again.result()).toEqual([])
})

test('takes a thousand messages at most', async () => {
  const toasts = vi.spyOn(toast, 'showToast').mockReturnValue(undefined)
  chatOf(1100)
  const list = open()
  await list.load()
  while (list.state.hasMore) await list.load()
  list.toggleAll()
  list.toggle(list.state.messages.at(-1)!)
  expect([list.state.messages.length, list.result().length, toasts.mock.calls.length]).toEqual([
    1100, 1000, 2,
  ])
})
