import 'fake-indexeddb/auto'
import { expect, test } from 'vitest'
import { soon } from '~/testing/soon'
import { imMessage } from '../../imMessages'
import { ImAccount } from './ImAccount'
import type { WireMessage } from './protocol'

test('a window without a connection gets what another one has taken from the service, once', async () => {
  const open = (windowId: string) => {
    const got: string[] = []
    const account = new ImAccount(
      {
        userId: '7',
        windowId,
        storeName: 'im.7',
        isLasting: true,
        transmit: () => true,
        read: imMessage,
        raisesUnread: () => true,
        deliver: ({ uid }) => got.push(uid),
        hear() {},
      },
      new Set(),
    )
    return { account, got }
  }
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
