import { expect, test, vi } from 'vitest'
import { soon } from '~/testing/soon'
import { IM_OK } from '../../im'
import { ImConnection } from './ImConnection'

/** A socket that hangs until the test lets the service answer. */
class HangingSocket {
  static readonly all: HangingSocket[] = []
  readyState = 0
  onopen = () => {}
  onmessage = (_: { data: string }) => {}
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
