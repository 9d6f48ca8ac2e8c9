import 'fake-indexeddb/auto'
import { openDB } from 'idb'
import { describe, expect, test, vi } from 'vitest'
import { soon } from '~/testing/soon'
import { IM_STORE_FULL } from '../../im'
import { imMessage } from '../../imMessages'
import { ImStore, STORE_FAILED } from './ImStore'

/** Makes a database of the first version of the app. */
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

test('an app goes on with the store of a newer one, beside it and after a new start', async () => {
  const message = (uid: string) => imMessage({ uid, targetId: '8', content: uid, sentTime: 1000 })
  const write = (store: ImStore, uid: string) =>
    store.change((change) => change.add([message(uid)], () => true))
  const before = await ImStore.open('newer')
  await write(before, '1')
  const newer = await openDB('newer', 1000, {
    upgrade: (_db, _from, _to, change) => change.objectStore('messages').createIndex('mood', 'mood'),
  })
  const row = await newer.getFromIndex('messages', 'uid', '1')
  await newer.put('messages', { ...row, mood: 'good' })

  await write(before, '2')
  before.close()
  const after = await ImStore.open('newer')
  await after.change((change) => change.changeMessage('1', { extra: 'read' }))
  expect((await after.history('private', '8', 0, 10)).map(({ uid }) => uid)).toEqual(['2', '1'])
  expect(await newer.getFromIndex('messages', 'mood', 'good')).toMatchObject({ uid: '1', extra: 'read' })
  for (const each of [after, newer]) each.close()
})

test('messages that arrive together keep their order where another one has the time of the first', async () => {
  const store = await ImStore.open('together')
  const message = (uid: string, sentTime: number) => imMessage({ uid, targetId: '8', content: uid, sentTime })
  await store.change((change) => change.add([message('own', 1000)], () => false))
  const received = [1, 2, 3, 4].map((each) => message(`${each}`, 999 + each))
  await store.change((change) => change.add(received, () => true))
  expect((await store.history('private', '8', 0, 10)).map(({ uid }) => uid)).toEqual([
    '4',
    '3',
    '2',
    '1',
    'own',
  ])
  expect((await store.conversation('private', '8'))?.lastMessage?.uid).toBe('4')
  store.close()
})

test('a conversation follows a message whose time was too late', async () => {
  const store = await ImStore.open('late')
  const add = (targetId: string, uid: string, sentTime: number) =>
    store.change((change) => change.add([imMessage({ uid, targetId, content: uid, sentTime })], () => false))
  await add('8', 'own', 900_000)
  await add('8', 'answer', 2000)
  await add('9', 'other', 3000)
  await store.change((change) => change.changeMessage('own', { sentTime: 1000 }))
  const list = await store.conversations(['private'], 0, 10)
  expect(list.map(({ lastMessage, operationTime }) => [lastMessage?.uid, operationTime])).toEqual([
    ['other', 3000],
    ['answer', 2000],
  ])
  store.close()
})

test('a page that WebKit keeps for the back key gives up what it reads and writes, and makes up for it later', async () => {
  const page = new EventTarget()
  vi.stubGlobal('navigator', { vendor: 'Apple Computer, Inc.' })
  vi.stubGlobal('addEventListener', page.addEventListener.bind(page))
  const store = await ImStore.open('left')
  await store.conversations(['private'], 0, 10)
  const message = imMessage({ uid: '1', targetId: '8', content: '在吗', sentTime: 1000 })
  const leave = vi.fn().mockImplementationOnce(() => {
    page.dispatchEvent(Object.assign(new Event('pagehide'), { persisted: true }))
  })
  const written = store.change(async (change) => {
    await change.add([message], () => true)
    leave()
  })
  const read = store.history('private', '8', 0, 10)
  await soon(() => expect(leave).toHaveBeenCalledOnce())
  const next = await ImStore.open('left')
  await next.change((change) => change.add([{ ...message, uid: '2' }], () => true))
  expect((await next.history('private', '8', 0, 10)).map(({ uid }) => uid)).toEqual(['2'])

  page.dispatchEvent(new Event('pageshow'))
  await Promise.all([written, read])
  expect((await next.history('private', '8', 0, 10)).map(({ uid }) => uid)).toEqual(['1', '2'])
  expect(await next.unreadCount(['private'])).toBe(2)
  for (const each of [store, next]) each.close()
  vi.unstubAllGlobals()
})

describe('a transaction that the browser ends', () => {
  const { transaction } = IDBDatabase.prototype
  /** The browser aborts a transaction; only the transaction learns why. */
  const abortWith = (error: string) =>
    function (this: IDBDatabase, ...args: Parameters<typeof transaction>) {
      const aborted = transaction.apply(this, args) as IDBTransaction & { _abort(error: string): void }
      queueMicrotask(() => aborted._abort(error))
      return aborted
    }
  const closeFirst = function (this: IDBDatabase, ...args: Parameters<typeof transaction>) {
    this.close()
    return transaction.apply(this, args)
  }
  const add = (store: ImStore, uid: string) =>
    store.change((change) =>
      change.add([imMessage({ uid, targetId: '8', content: uid, sentTime: 1000 })], () => true),
    )

  test.each([
    ['has closed the database without a word', closeFirst],
    ['has lost its connection to the disk', abortWith('UnknownError')],
  ])('is done again, before later ones, when it %s', async (reason, end) => {
    const store = await ImStore.open(reason)
    const begin = vi.spyOn(IDBDatabase.prototype, 'transaction').mockImplementationOnce(end)
    const first = add(store, '1')
    await soon(() => expect(begin).toHaveBeenCalled())
    await Promise.all([first, add(store, '2')])
    expect((await store.history('private', '8', 0, 10)).map(({ uid }) => uid)).toEqual(['2', '1'])
    expect(await store.unreadCount(['private'])).toBe(2)
    store.close()
  })

  test('is lost while the database cannot be opened again, and the next one is not', async () => {
    const store = await ImStore.open('unopened')
    store.close()
    const open = vi.spyOn(indexedDB, 'open').mockImplementationOnce(() => {
      throw new DOMException('Full', 'QuotaExceededError')
    })
    await expect(add(store, '1')).rejects.toMatchObject({ code: IM_STORE_FULL })
    open.mockRestore()
    await add(store, '2')
    expect((await store.history('private', '8', 0, 10)).map(({ uid }) => uid)).toEqual(['2'])
    store.close()
  })

  test.each([
    ['QuotaExceededError', IM_STORE_FULL],
    ['UnknownError', STORE_FAILED],
  ])('is not tried for ever after %s', async (error, code) => {
    const store = await ImStore.open(error)
    const begin = vi.spyOn(IDBDatabase.prototype, 'transaction').mockImplementation(abortWith(error))
    await expect(add(store, '1')).rejects.toMatchObject({ code })
    begin.mockRestore()
    await add(store, '2')
    expect((await store.history('private', '8', 0, 10)).map(({ uid }) => uid)).toEqual(['2'])
    store.close()
  })
})
