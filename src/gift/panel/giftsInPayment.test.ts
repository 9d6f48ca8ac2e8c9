import { expect, test } from 'vitest'
import { KeyValueStore } from '~/core/KeyValueStore'
import { userScope } from '~/core/userScope'
import { logIn, ME, pass, takePhone, world } from '~/im/testMessaging'
import { imMessage } from '~/platform/imMessages'
import { showInterruptedGifts } from './giftsInPayment'

test('a gift stands in the chat as not sent once the window that pays for it is closed, but not one that it settled', async () => {
  await takePhone()
  await logIn()
  const { boxes, turns } = world.platform
  const entryOf = (uid: string) => {
    const own = { senderUserId: String(ME), sentStatus: 'failed' } as const
    const message = imMessage({ uid, targetId: '8', content: uid, sentTime: 1000, ...own })
    turns.taken.add(`gift ${uid}`)
    return { id: uid, message } as never
  }
  await KeyValueStore.current.write('gifts_in_payment early', entryOf('early'))
  await KeyValueStore.current.write('gifts_in_payment refused', entryOf('refused'))
  const shown = () => world.engine.store.history('private', '8', 0, 10).map(({ uid }) => uid)
  showInterruptedGifts(userScope.signal)
  boxes.writeElsewhere('user_data', 'gifts_in_payment late', entryOf('late'))
  await pass(1000)
  expect(shown()).toEqual([])

  boxes.writeElsewhere('user_data', 'gifts_in_payment refused')
  for (const uid of ['early', 'refused', 'late']) turns.free(`gift ${uid}`)
  await pass(1000)
  expect(shown().sort()).toEqual(['early', 'late'])
  expect(turns.taken).not.toContain('gift late')
})
