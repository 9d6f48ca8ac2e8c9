import 'fake-indexeddb/auto'
import { IDBFactory } from 'fake-indexeddb'
import { openDB } from 'idb'
import { beforeEach, expect, test, vi } from 'vitest'
import { soon } from '~/testing/soon'
import { IM_STORE_FULL, ImError } from '../../im'
import { imMessage } from '../../imMessages'
import { setLogSink } from '../../log'
import { ImAccount } from './ImAccount'
import { ImStore } from './ImStore'
import type { WireMessage } from './protocol'

beforeEach(() => void vi.stubGlobal('indexedDB', new IDBFactory()))

/** Opens a window of the account, and notes which messages it gets, and what it hears of the other windows. */
function open(windowId: string) {
  const got: string[] = []
  const heard: unknown[] = []
  const full = vi.fn()
  const confirmed: string[] = []
  const account = new ImAccount(
    {
      userId: '7',
      windowId,
      storeName: 'im.7',
      isLasting: true,
      transmit: (frame) => frame.type !== 'got' || confirmed.push(...frame.uids) > 0,
      read: imMessage,
      raisesUnread: () => true,
      deliver: ({ uid }) => got.push(uid),
      full,
      hear: (news) => heard.push(news),
    },
    new Set(),
  )
  return { account, got, heard, full, confirmed }
}

test('a window without a connection gets what another one has taken from the service, once', async () => {
  const [first, second] = [open('1'), open('2')]
  const message = (uid: string) =>
    ({ ...imMessage({ uid, targetId: '8', content: uid }), transient: false }) as unknown as WireMessage
  first.account.inbox.add([message('a'), message('b')])
  await soon(() => expect(second.got).toEqual(['a', 'b']))
  second.account.inbox.add([message('b'), message('c')])
  await soon(() =>
    expect([first.got, second.got]).toEqual([
      ['a', 'b', 'c'],
      ['a', 'b', 'c'],
    ]),
  )
  expect(await (await first.account.store).unreadCount(['private'])).toBe(3)
  for (const { account } of [first, second]) account.close()
})

test('a message that cannot be stored keeps back no others, and the console names its fault', async () => {
  const lines: string[] = []
  setLogSink((_, text) => lines.push(text))
  const { account, got } = open('1')
  const message = { ...imMessage({ uid: 'faulty', targetId: '8', content: '在吗' }), transient: false }
  const faulty: object[] = [
    { ...message, content: undefined },
    { ...message, content: { kind: 'text', text: 5 } },
    { ...message, senderUserId: 8 },
    { ...message, sentTime: '2027-01-01' },
  ]
  account.inbox.add([...faulty, { ...message, uid: 'sound' }] as WireMessage[])
  await soon(() => expect(got).toEqual(['sound']))
  expect((await (await account.store).message('sound'))?.uid).toBe('sound')
  setLogSink(null)
  const named = ['content: object', 'text: string', 'senderUserId: string', 'sentTime: number']
  expect(lines).toEqual(named.map((name) => expect.stringContaining(`${name} expected`)))
  account.close()
})

test('a message for which the phone has no room is told of, and stands in all windows once there is room', async () => {
  const [first, second] = [open('1'), open('2')]
  const store = await first.account.store
  const change = vi.spyOn(ImStore.prototype, 'change').mockRejectedValue(new ImError(IM_STORE_FULL))
  const message = (uid: string, targetId: string) =>
    ({ ...imMessage({ uid, targetId, content: '在吗' }), transient: false }) as unknown as WireMessage
  first.account.inbox.add([message('a', '8'), message('b', '9')])
  await soon(() => expect(first.got).toEqual(['a', 'b']))
  first.account.inbox.storeAgain()
  await soon(() => expect(first.full).toHaveBeenCalledTimes(2))
  expect([first.heard, first.confirmed]).toEqual([[], []])

  change.mockRestore()
  // The user makes room by deleting the other chat, which stays deleted.
  await first.account.deleteConversation({ conversationType: 'private', targetId: '9', removed: true })
  first.account.inbox.storeAgain()
  const inserted = { inserted: expect.objectContaining({ uid: 'a' }) }
  const heard = [{ conversation: expect.objectContaining({ targetId: '9' }) }, inserted]
  await soon(() => expect([first.heard, first.confirmed]).toEqual([heard, ['b', 'a']]))
  await soon(() => expect(second.heard).toEqual(heard))
  expect([first.got, await store.unreadCount(['private'])]).toEqual([['a', 'b'], 1])
  for (const { account } of [first, second]) account.close()
})

test('a chat can be deleted on a full disk, which takes removals alone', async () => {
  const [{ account }, other] = [open('1'), open('2')]
  const store = await account.store
  const add = (uid: string, targetId: string) =>
    store.change((change) => change.add([imMessage({ uid, targetId, content: uid })], () => true))
  for (const [uid, targetId] of ['88', '88', '99'].entries()) await add(`${uid}`, targetId)
  const put = vi.spyOn(IDBObjectStore.prototype, 'put').mockImplementation(() => {
    throw new DOMException('Full', 'QuotaExceededError')
  })
  await account.deleteConversation({ conversationType: 'private', targetId: '88', removed: true })
  await soon(() => expect(other.heard).toMatchObject([{ conversation: { targetId: '88' } }]))
  const look = async () => [
    (await store.conversations(['private'], 0, 9)).map(({ targetId }) => targetId),
    await store.history('private', '88', 0, 9),
    await store.unreadCount(['private']),
  ]
  expect(await look()).toEqual([['99'], [], 1])

  put.mockRestore()
  await add('later', '99')
  expect(await look()).toEqual([['99'], [], 2])
  for (const each of [account, other.account]) each.close()
})

test('a store that could not be opened at first is opened when it is needed again', async () => {
  const asked = vi.spyOn(indexedDB, 'open').mockImplementation(() => {
    throw new DOMException('Full', 'QuotaExceededError')
  })
  const { account } = open('1')
  const message = imMessage({ uid: 'later', targetId: '9', content: '在吗' })
  await expect(account.insert(message)).rejects.toMatchObject({ code: IM_STORE_FULL })
  asked.mockRestore()
  await account.insert(message)
  expect((await (await account.store).message('later'))?.uid).toBe('later')
  account.close()
})

test('the other windows hear that a chat was deleted, and up to when', async () => {
  const [first, second] = [open('1'), open('2')]
  const chat = { conversationType: 'private', targetId: '8' } as const
  await first.account.insert(imMessage({ uid: 'a', targetId: '8', content: '在吗', sentTime: 5 }))
  await first.account.deleteConversation({ ...chat, removed: true })
  await soon(() =>
    expect(second.heard.at(-1)).toEqual({ conversation: { ...chat, removed: true, clearedUntil: 5 } }),
  )
  for (const { account } of [first, second]) account.close()
})

test('messages of deleted chats leave the disk, now or after the next start', async () => {
  const written = async (store: ImStore, targetId: string) => {
    const message = imMessage({ uid: targetId, targetId, content: '在吗', sentStatus: 'sent', sentTime: 1 })
    await store.change((change) => change.add([message], () => false))
    return { conversationType: 'private', targetId } as const
  }
  const left = await ImStore.open('im.7')
  const chat = await written(left, 'left')
  await left.change((change) => change.deleteConversation(chat))
  left.close()

  const disk = await openDB('im.7')
  const isGone = (uid: string) =>
    soon(async () => expect(await disk.getFromIndex('messages', 'uid', uid)).toBeUndefined())
  const { account } = open('3')
  await account.store
  await isGone('left')
  await account.deleteConversation(await written(await account.store, 'now'))
  await isGone('now')
  account.close()
  disk.close()
})
