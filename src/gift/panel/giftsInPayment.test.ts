import { expect, test } from 'vitest'
import { logoutLocally } from '~/account/session/logout'
import { KeyValueStore } from '~/core/KeyValueStore'
import { userScope } from '~/core/userScope'
import { logIn, ME, pass, takePhone, world } from '~/im/testMessaging'
import { imMessage } from '~/platform/imMessages'
import { showInterruptedGifts } from './giftsInPayment'

const entryOf = (uid: string) => {
  const own = { senderUserId: String(ME), sentStatus: 'failed' } as const
  const message = imMessage({ uid, targetId: '8', content: uid, sentTime: 1000, ...own })
  return { id: uid, message } as never
}
const shown = () => world.engine.store.history('private', '8', 0, 10).map(({ uid }) => uid)

test('a gift stands in the chat as not sent once the window that pays for it is closed, but not one that it settled', async () => {
  await takePhone()
  await logIn()
  const { boxes, turns } = world.platform
  for (const uid of ['early', 'refused', 'late']) turns.taken.add(`gifts_in_payment ${uid}`)
  await KeyValueStore.current.write('gifts_in_payment early', entryOf('early'))
  await KeyValueStore.current.write('gifts_in_payment refused', entryOf('refused'))
  showInterruptedGifts(userScope.signal)
  boxes.writeElsewhere('user_data', 'gifts_in_payment late', entryOf('late'))
  await pass(1000)
  expect(shown()).toEqual([])

  boxes.writeElsewhere('user_data', 'gifts_in_payment refused')
  for (const uid of ['early', 'refused', 'late']) turns.free(`gifts_in_payment ${uid}`)
  await pass(1000)
  expect(shown().sort()).toEqual(['early', 'late'])
  expect(turns.taken).not.toContain('gifts_in_payment late')
})

test.each([
  ['the user logs out while it is looked up', () => void world.engine.hold('getMessage'), logoutLocally],
  ['the device refuses to store it', () => world.engine.fail('insert', 33002), async () => {}],
])('an interrupted gift is shown after the next login when %s', async (_, interrupt, end) => {
  await takePhone()
  await logIn()
  await KeyValueStore.current.write('gifts_in_payment paid', entryOf('paid'))
  interrupt()
  showInterruptedGifts(userScope.signal)
  await pass(1000)
  await end()
  await pass(1000)
  expect(shown()).toEqual([])

  world.engine.hold('getMessage').release()
  await logIn()
  showInterruptedGifts(userScope.signal)
  await pass(1000)
  expect(shown()).toEqual(['paid'])
  expect(KeyValueStore.current.keys()).not.toContain('gifts_in_payment paid')
})
