import 'fake-indexeddb/auto'
import { openDB } from 'idb'
import { expect, test } from 'vitest'
import { imMessage } from '../../imMessages'
import { ImStore } from './ImStore'

/** The database as the first version of the app made it. */
async function storeOfVersion1(name: string): Promise<void> {
  const db = await openDB(name, 1, {
    upgrade(db) {
      const messages = db.createObjectStore('messages', { keyPath: 'id', autoIncrement: true })
      messages.createIndex('uid', 'uid', { unique: true })
      messages.createIndex('place', 'place', { unique: true })
      const conversations = db.createObjectStore('conversations', { keyPath: 'key' })
      conversations.createIndex('place', 'place')
      conversations.createIndex('unread', 'unread')
      conversations.createIndex('blocked', 'blockedType')
      db.createObjectStore('unread')
    },
  })
  for (const [i, sentStatus] of (['sent', 'sending', 'failed'] as const).entries()) {
    const message = imMessage({ uid: `${i}`, targetId: '8', content: `${i}`, sentStatus, sentTime: 1000 + i })
    await db.add('messages', { ...message, place: ['private:8', -message.sentTime] })
  }
  db.close()
}

test('messages of an earlier version are still there, and none of them is sent by itself', async () => {
  await storeOfVersion1('old')
  const store = await ImStore.open('old')
  const history = await store.history('private', '8', 0, 10)
  expect(history.map(({ uid, sentStatus }) => [uid, sentStatus])).toEqual([
    ['2', 'failed'],
    ['1', 'failed'],
    ['0', 'sent'],
  ])
  expect(await store.unanswered()).toEqual([])

  await store.change((change) => change.changeMessage('1', { sentStatus: 'sending', sentTime: 1002 }, true))
  expect((await store.history('private', '8', 0, 10)).map(({ uid, sentTime }) => [uid, sentTime])).toEqual([
    ['1', 1003],
    ['2', 1002],
    ['0', 1000],
  ])
  expect((await store.unanswered()).map(({ uid }) => uid)).toEqual(['1'])
  store.close()
})
