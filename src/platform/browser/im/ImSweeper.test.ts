import 'fake-indexeddb/auto'
import { openDB } from 'idb'
import { expect, test, vi } from 'vitest'
import { soon } from '~/testing/soon'
import type { ImMessage } from '../../im'
import { imMessage } from '../../imMessages'
import { ImStore } from './ImStore'
import { ImSweeper } from './ImSweeper'

const message = (uid: string, sentTime: number, more: Partial<ImMessage> = {}) => {
  const received = { direction: 'receive', sentStatus: 'received' } as const
  return imMessage({ uid, targetId: '8', content: uid, sentTime, ...received, ...more })
}
const chat = { conversationType: 'private', targetId: '8' } as const

test('a deleted chat stays deleted, though the app ends before its messages are off the disk', async () => {
  const left = await ImStore.open('deleted')
  const old = Array.from({ length: 180 }, (_, i) => message(`${i}`, 1000 + i))
  const picture = (localPath: string, remoteUrl = '') =>
    ({ kind: 'image', localPath, remoteUrl, thumbnail: '' }) as const
  const unsent = { direction: 'send', sentStatus: 'failed' } as const
  Object.assign(old[3]!, { ...unsent, content: picture('unsent.jpg') })
  Object.assign(old[4]!, { ...unsent, content: picture('uploaded.jpg', 'key') })
  Object.assign(old[5]!, { content: picture('draft.jpg') })
  const own = message('own', 2000, { direction: 'send', sentStatus: 'sending' })
  await left.change((change) => change.add([...old, own, message('other', 1, { targetId: '9' })], () => true))
  await left.change((change) => change.changeMessage('own', { sentStatus: 'sending' }, true))
  expect(await left.change((change) => change.deleteConversation(chat))).toBe(2000)
  left.close()

  const store = await ImStore.open('deleted')
  const receive = (...messages: ImMessage[]) =>
    store.change((change) =>
      change.add(
        messages.map((each) => ({ ...each })),
        () => true,
      ),
    )
  const look = async () => {
    const conversation = await store.conversation('private', '8')
    const history = await store.history('private', '8', 0, 20)
    return [history.map(({ uid }) => uid), conversation?.lastMessage?.uid, conversation?.unreadCount]
  }
  expect(await look()).toEqual([[], undefined, undefined])
  // The service delivers an old message again. A new one is older than the last of the deleted ones.
  await receive(old.at(-1)!, message('new', 1500))
  expect(await look()).toEqual([['new'], 'new', 1])
  expect(await store.message('5')).toBeNull()
  await store.change((change) => change.deleteMessages(['new']))
  expect(await look()).toEqual([[], undefined, 1])

  // The user deletes the chat again while the first messages go.
  const deleteFile = vi.fn(async () => {})
  const sweeper = new ImSweeper(async () => store, 'sweeper', deleteFile)
  const disk = await openDB('deleted')
  const uids = async () => (await disk.getAll('messages')).map(({ uid }) => uid)
  sweeper.run()
  await soon(async () => expect((await uids()).length).toBeLessThan(180), { interval: 1 })
  await receive(message('newer', 1600))
  await store.change((change) => change.deleteConversation(chat))
  await receive(message('newest', 1700))
  await soon(async () => expect(await uids()).toEqual(['own', 'other', 'newest']))
  await receive(old.at(-1)!, message('newer', 1600))
  expect(await look()).toEqual([['newest'], 'newest', 1])

  expect(deleteFile.mock.calls).toEqual([['unsent.jpg']])

  // What was on its way still has to arrive, also after a restart.
  expect((await store.unanswered()).map(({ uid }) => uid)).toEqual(['own'])
  await store.change((change) => change.changeMessage('own', { sentStatus: 'sent' }, false))
  expect(await uids()).toEqual(['other', 'newest'])
  sweeper.stop()
  for (const each of [store, disk]) each.close()
})
