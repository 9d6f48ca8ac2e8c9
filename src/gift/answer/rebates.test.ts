// `testMessaging` comes first: it puts stand-ins in the place of modules that the others load.
import '~/im/testMessaging'

import { beforeEach, expect, test } from 'vitest'
import { userScope } from '~/core/userScope'
import { logIn, pass, takePhone, world } from '~/im/testMessaging'
import { customContent } from '~/testing/messages'
import { collectRebates, rebates } from './rebates'

const [ROSE, TEA, CAKE] = [5, 6, 7]
const COMPANION = '1000000001'

const give = (targetId: string, chatGiftId: number) =>
  world.engine.receive({ targetId, content: customContent('Gift', { form: { chatGiftId } }) })
const tell = (gift: unknown, from = 'system') => {
  const data = { eventCode: 'RebateGift', context: { awardBeans: 3, gift } }
  world.engine.receiveCommand([{ msgId: '1', msgType: 'Event', data }], from)
}
const pay = async (gift: unknown, from?: string) => {
  tell(gift, from)
  await pass(3000)
  return rebates().state.at(-1)?.giverId
}
const begin = async () => {
  await logIn()
  await pass(100)
  collectRebates(userScope.signal)
  return rebates().state
}
const restart = () => {
  userScope.end()
  return begin()
}

beforeEach(async () => {
  await takePhone({ users: { t7: '7' } })
  await begin()
})

test.each([
  ['whoever has sent such a gift', ROSE, 'system', '8'],
  ['else whoever has sent the last one', CAKE, 'system', '9'],
  ['a companion who tells it himself', ROSE, COMPANION, COMPANION],
])('coins belong to %s', async (_, chatGiftId, from, giver) => {
  give('8', ROSE)
  give('9', TEA)
  expect(await pay({ chatGiftId }, from)).toBe(giver)
})

test('coins that are told of before their gift has come belong to its giver, however late and after a restart', async () => {
  give('9', ROSE)
  tell({ chatGiftId: ROSE })
  await pass(300)
  give('9', TEA)
  give('8', ROSE)
  await pass(1)
  expect(rebates().state).toMatchObject([{ giverId: '8', awardBeans: 3 }])
  tell({ chatGiftId: CAKE })
  await pass(300)
  await restart()
  await pass(10_000)
  give('9', CAKE)
  await pass(1)
  expect(await restart()).toMatchObject([{ giverId: '8' }, { giverId: '9', awardBeans: 3 }])
})

test('without a gift to return there is nothing to show', async () => {
  give('8', ROSE)
  expect([await pay(undefined), await pay({ chatGiftId: ROSE, pic: 4 })]).toEqual([undefined, undefined])
})

test('coins that came with many gifts of one person are told of together', async () => {
  give('8', ROSE)
  for (const chatGiftId of [ROSE, ROSE, TEA]) await pay({ chatGiftId })
  give('9', CAKE)
  await pay({ chatGiftId: CAKE })
  expect(rebates().state).toMatchObject([
    { giverId: '8', awardBeans: 9, gift: { chatGiftId: TEA } },
    { giverId: '9', awardBeans: 3 },
  ])
})

test('coins wait for the chat also when the app ends meanwhile, and are shown once', async () => {
  give('8', ROSE)
  await pay({ chatGiftId: ROSE, giftName: '玫瑰' })
  const [kept] = await restart()
  expect(kept).toMatchObject({ giverId: '8', awardBeans: 3, gift: { giftName: '玫瑰' } })
  rebates().remove(kept ?? expect.fail())
  expect(await restart()).toEqual([])
})
