import { beforeEach, expect, test, vi } from 'vitest'
import { phoneOf, testService } from '../../testService'
import { ongoingCalls } from '../calls/OngoingCalls'

const service = await testService()
const [HER, HIM] = [10_901, 10_902]
const ROSE = 105
let told: [to: number, event: string, context: any][]
beforeEach(() => {
  vi.spyOn(service.world.im, 'push').mockImplementation((...event) => told.push(event))
})

async function client(phone: string) {
  const one = await phoneOf(service, phone)
  told = []
  return one
}
const give = 'social/friend/chat/sendGift'

test('a gift moves coins once, brings the two closer, and is refused by what is missing', async () => {
  const him = await client('13800000002')
  const { ledger } = service.world
  ledger.add(HIM, '消费', { coins: 300 - ledger.coinsOf(HIM) })
  const [his, hers] = [ledger.coinsOf(HIM), ledger.cashOf(HER)]
  const two = { friendId: HER, chatGiftId: ROSE, count: 2, localMsgId: 'a' }
  const first = await him.call(give, two)
  expect(first.data).toMatchObject({ beans: his - 20, consumeBeans: 20, presentCash: '1.00' })
  // The same request again, as after a lost answer, takes no more coins.
  expect(await him.call(give, two)).toMatchObject({ data: first.data })
  expect([ledger.coinsOf(HIM), ledger.cashOf(HER)]).toEqual([his - 20, hers + 100])
  expect(told.map(([to, event]) => [to, event])).toEqual([
    [HIM, 'IntimateChange'],
    [HER, 'IntimateChange'],
  ])
  const dear = { friendId: HER, chatGiftId: ROSE, count: 520, localMsgId: 'b' }
  expect(await him.call(give, dear)).toMatchObject({ code: 1011, message: String(5200 - his + 20) })
  expect((await him.call(give, { ...dear, count: -5, localMsgId: 'c' })).code).toBe(400)
  expect(ledger.coinsOf(HIM)).toBe(his - 20)
})

test('a call tells both of each gift, and counts those that follow each other', async () => {
  const him = await client('13800000002')
  const { world } = service
  const [he, she] = [HIM, HER].map((id) => world.person(id) ?? expect.fail())
  world.ledger.add(HIM, '充值', { coins: 5000 })
  const calls = ongoingCalls(world)
  const call = calls.ring(he!, she!, false)
  calls.accept(call)
  for (const localMsgId of ['d', 'e']) {
    await him.call(give, { friendId: HER, chatGiftId: ROSE, count: 1, localMsgId })
  }
  await him.call(give, { friendId: 10_066, chatGiftId: ROSE, count: 1, localMsgId: 'f' })
  calls.end(call, 'finished', he!)
  const news = told.filter(([, event]) => event === 'SendGiftStream')
  expect(news.map(([to, , { times }]) => [to, times])).toEqual([
    [HIM, 1],
    [HER, 1],
    [HIM, 2],
    [HER, 2],
  ])
  expect(told.filter(([, event]) => event === 'ANIMATION')).toHaveLength(4)
})
