import 'fake-indexeddb/auto'
import { expect, test, vi } from 'vitest'
import { BrowserImEngine } from '~/platform/browser/im/BrowserImEngine'
import { KnownUser } from '~/platform/browser/im/KnownUser'
import { FakeImEngine } from '~/platform/fake/FakeImEngine'
import type { ImEngine, ImMessage } from '~/platform/im'
import { soon } from '~/testing/soon'
import { COMMON_OBJECT_NAME } from '../decode/customMessage'
import { ImOperations } from './ImOperations'

class Operations extends ImOperations {
  constructor(protected override engine: ImEngine) {
    super()
    this.messages.set('open')
  }
}

let engineCount = 0
/** An engine whose service never answers: the messages on the device can be read and changed all the same. */
function browserEngine(deleteFile?: (path: string) => Promise<void>): ImEngine {
  const kept = new Map<string, string>()
  const memory = {
    getItem: (key: string) => kept.get(key) ?? null,
    setItem: (key: string, value: string) => void kept.set(key, value),
  }
  new KnownUser(memory).remember('token', '7')
  const store = `operations ${++engineCount}`
  class SilentSocket {
    close() {}
  }
  return new BrowserImEngine({
    address: 'http://127.0.0.1',
    storeName: (userId) => `${store}.${userId}`,
    deleteFile,
    memory,
    WebSocket: SilentSocket as unknown as typeof WebSocket,
  })
}

test('the next user of a phone reads no chats of the last one, however long messaging takes to answer', async () => {
  const engine = browserEngine()
  const operations = new Operations(engine)
  const connect = (token: string) => engine.connect(token, 5, { databaseOpened() {}, connected() {} })
  const read = async () => (await operations.getHistoryMessages('8'))?.length
  connect('token')
  await engine.insert(engine.createMessage('private', '8', { kind: 'text', text: '在吗' })!)
  expect(await read()).toBe(1)
  engine.disconnect({ receivePush: false })
  connect('another token')
  expect(await read()).toBeUndefined()
  engine.disconnect({ receivePush: false })
})

test('a picture that was never sent leaves the phone with its deleted chat', async () => {
  const deleteFile = vi.fn(async () => {})
  const engine = browserEngine(deleteFile)
  engine.connect('token', 5, { databaseOpened() {}, connected() {} })
  const picture = { kind: 'image', localPath: 'local://1', remoteUrl: '', thumbnail: '' } as const
  await engine.insert({ ...engine.createMessage('private', '8', picture)!, sentStatus: 'failed' })
  await new Operations(engine).deleteConversation('8')
  await soon(() => expect(deleteFile.mock.calls).toEqual([['local://1']]))
  engine.disconnect({ receivePush: false })
})

const engines: [string, () => ImEngine][] = [
  ['a browser', () => browserEngine()],
  ['tests', () => new FakeImEngine()],
]

test.each(engines)(
  'the engine of %s stores changes in the order of the calls, and removes what it is told',
  async (_, create) => {
    const engine = create()
    engine.connect('token', 5, { databaseOpened() {}, connected() {} })
    const operations = new Operations(engine)
    const message = engine.createMessage('private', '8', { kind: 'text', text: '在吗' })!
    const done = await Promise.all([
      operations.insertMessage(message).then(Boolean),
      operations.changeMessage(message, { extra: '1' }),
      operations.changeMessage(message, { extra: '2' }),
      operations.setTop('9', true),
    ])
    expect(done).toEqual([true, true, true, true])
    expect((await operations.getLocalMessage(message.uid))?.extra).toBe('2')

    // Of several conversations only the silent ones go. Their messages stay, unlike those of a deleted one.
    const write = async (targetId: string, more: Partial<ImMessage> = {}) => {
      const written = engine.createMessage('private', targetId, { kind: 'text', text: '早安' })!
      await engine.insert({ ...written, sentTime: 1000, ...more })
    }
    for (const targetId of ['silent', 'pinned']) await write(targetId)
    await write('unread', { direction: 'receive' })
    await write('late', { sentTime: 1001 })
    await operations.setTop('pinned', true)
    const all = ['silent', 'pinned', 'unread', 'late']
    expect(await operations.removeSilentConversations(all, 1000)).toEqual(['silent'])
    expect(await operations.deleteConversation('late')).toBe(true)
    const listed = await Promise.all(all.map((each) => operations.getConversation(each)))
    expect(listed.map((each) => each?.targetId)).toEqual([undefined, 'pinned', 'unread', undefined])
    const histories = await Promise.all(all.map((each) => operations.getHistoryMessages(each)))
    expect(histories.map((each) => each?.length)).toEqual([1, 1, 1, 0])
    engine.disconnect({ receivePush: false })
  },
)

test.each(engines)(
  'in the engine of %s a notice of the app neither lists a chat nor changes what the list says of it',
  async (_, create) => {
    const engine = create()
    engine.connect('token', 5, { databaseOpened() {}, connected() {} })
    const operations = new Operations(engine)
    const write = async (targetId: string, type: string, sentTime: number) => {
      const fields = { type, context: {} }
      const content = { kind: 'custom', objectName: COMMON_OBJECT_NAME, fields } as const
      const message = engine.createMessage('private', targetId, content)!
      expect(await operations.insertMessage({ ...message, sentTime })).toMatchObject({ sentTime })
      return message
    }
    const row = async (targetId: string) => {
      const conversation = await operations.getConversation(targetId)
      return conversation && [conversation.lastMessage?.uid, conversation.operationTime]
    }
    const call = await write('talked', 'PhoneRecord', 1000)
    const gift = await write('talked', 'Gift', 2000)
    const notice = await write('talked', 'SystemMessage', 9000)
    await write('noticed', 'SystemMessage', 9000)
    expect(await row('talked')).toEqual([gift.uid, 2000])
    expect(await row('noticed')).toBeNull()
    const histories = ['talked', 'noticed'].map((each) => operations.getHistoryMessages(each))
    expect((await Promise.all(histories)).map((each) => each?.length)).toEqual([3, 1])

    // The same holds where the store looks for the last message anew, below however many notices.
    for (let each = 1; each <= 10; each++) await write('talked', 'SystemMessage', 9000 + each)
    await operations.changeMessage(notice, { sentTime: 8000 })
    expect(await row('talked')).toEqual([gift.uid, 2000])
    await operations.deleteLocalMessages([gift.uid])
    expect(await row('talked')).toEqual([call.uid, 2000])
    engine.disconnect({ receivePush: false })
  },
)
