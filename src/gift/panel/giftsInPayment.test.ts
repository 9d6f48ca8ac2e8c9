// First: it puts stand-ins in the place of modules that the others load.

import { expect, test } from 'vitest'
import { KeyValueStore } from '~/core/KeyValueStore'
import { userScope } from '~/core/userScope'
import { logIn, ME, pass, takePhone, world } from '~/im/testMessaging'
import { imMessage } from '~/platform/imMessages'
import { showInterruptedGifts } from './giftsInPayment'

test('a gift stands in the chat as not sent once the window that pays for it is closed, but not one that it settled', async () => {
  await takePhone()
  await logIn()
  for (const uid of ['left', 'refused']) {
    const sender = { senderUserId: String(ME), sentStatus: 'failed' } as const
    const message = { ...imMessage({ uid, targetId: '8', content: uid, sentTime: 1000 }), ...sender }
    await KeyValueStore.current.write(`gifts_in_payment ${uid}`, { id: uid, message } as never)
    world.platform.turns.taken.add(`gift ${uid}`)
  }
  const shown = () => world.engine.store.history('private', '8', 0, 10).map(({ uid }) => uid)
  showInterruptedGifts(userScope.signal)
  await pass(1000)
  expect(shown()).toEqual([])

  world.platform.boxes.writeElsewhere('user_data', 'gifts_in_payment refused')
  for (const uid of ['left', 'refused']) world.platform.turns.free(`gift ${uid}`)
  await pass(1000)
  expect(shown()).toEqual(['left'])
  expect(world.platform.turns.taken).not.toContain('gift left')
})
