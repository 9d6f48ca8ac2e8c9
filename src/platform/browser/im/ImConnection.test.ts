import 'fake-indexeddb/auto'
import { beforeEach, expect, test, vi } from 'vitest'
import { soon } from '~/testing/soon'
import { IM_OK } from '../../im'
import { BrowserImEngine } from './BrowserImEngine'
import { ImConnection } from './ImConnection'

/** A socket that hangs until the test lets the service answer. */
class HangingSocket {
  static readonly all: HangingSocket[] = []
  readyState = 0
  onopen = () => {}
  onmessage = (_: { data: string }) => {}
  onclose = () => {}
  readonly send = vi.fn()
  readonly close = vi.fn()

  constructor() {
    HangingSocket.all.push(this)
  }

  welcome(): void {
    this.readyState = 1
    this.onopen()
    this.onmessage({ data: JSON.stringify({ type: 'welcome', code: IM_OK, userId: '7' }) })
  }
}

beforeEach(() => {
  HangingSocket.all.length = 0
})

test('an attempt that hangs since the network was lost gives way to a new one when it is back', async () => {
  const status = vi.fn()
  const connection = new ImConnection('', HangingSocket as unknown as typeof WebSocket, {
    status,
    welcome: async () => {},
    frame() {},
  })
  connection.open('token')
  connection.wake(false)
  expect(HangingSocket.all).toHaveLength(1)

  connection.wake(true)
  const [hanging, next] = HangingSocket.all
  expect(hanging!.close).toHaveBeenCalledOnce()
  next!.welcome()
  await soon(() => expect(status).toHaveBeenLastCalledWith('connected'))
  expect(next!.send).toHaveBeenCalledWith(JSON.stringify({ type: 'hello', token: 'token' }))

  // A working connection is only checked, not replaced.
  connection.wake(true)
  expect(HangingSocket.all).toHaveLength(2)
  connection.close()
})

test('a message that is written between two tries to connect begins the next one', async () => {
  const engine = new BrowserImEngine({
    address: '',
    storeName: (userId) => userId,
    WebSocket: HangingSocket as unknown as typeof WebSocket,
  })
  engine.connect('token', 5, { databaseOpened() {}, connected() {} })
  HangingSocket.all[0]!.welcome()
  await soon(() => expect(engine.status).toBe('connected'))
  const write = () => void engine.send(engine.createMessage('private', '8', { kind: 'text', text: '你好' })!)
  write()
  expect(HangingSocket.all).toHaveLength(1)

  HangingSocket.all[0]!.onclose()
  expect(HangingSocket.all).toHaveLength(1)
  write()
  expect(HangingSocket.all).toHaveLength(2)
  // The next ones leave this try its time.
  write()
  expect(HangingSocket.all).toHaveLength(2)
  engine.disconnect({ receivePush: false })
})
