import { expect, test } from 'vitest'
import { phoneOf, testService } from '../../testService'

const service = await testService()
const client = await phoneOf(service, '13800000001')

test('every web page is there, with all that it links to', async () => {
  const start = [
    'party',
    'invite',
    'recharge',
    'exchange',
    'income',
    'score',
    'help',
    'service',
    'actions',
    'protocol/privacy',
  ]
  const open = start.map((name) => new URL(`web/${name}.html`, service.url).href)
  const seen = new Set(open)
  for (const address of open) {
    const answer = await fetch(address)
    const text = await answer.text()
    expect([answer.status, text.includes('{{')], address).toEqual([200, false])
    if (!address.endsWith('.html')) continue
    for (const [, target = ''] of text.matchAll(/(?:href|src)="([^"]+)"/g)) {
      const { href } = new URL(target, address)
      if (!seen.has(href)) open.push(href)
      seen.add(href)
    }
  }
  expect(seen.size).toBeGreaterThan(20)
})

test('whoever gives the customer service what it has asked for reads that it has it', async () => {
  const ask = async (text: string, known: string[] = []): Promise<string> =>
    (await client.call('h5/service/ask', { text, known })).data.answer
  const first = await ask('账号被封禁')
  expect(first).toContain('请告诉客服你的手机号码')
  expect(await ask('手机号13800001113，我没有违规', [first])).toContain('已经记下来了')
})

test('coins are added once for each day and each order', async () => {
  const coins = async () => (await client.call('h5/recharge/packs')).data.coins
  const before = await coins()
  expect((await client.call('h5/party/light')).data).toEqual({ coins: 10 })
  expect((await client.call('h5/party/info')).data).toMatchObject({ lamps: 1, lit: true })
  expect((await client.call('h5/party/light')).code).toBe(400)

  const { orderId } = (await client.call('h5/recharge/order', { packId: 2 })).data
  // A first purchase brings 30 more as a reward.
  for (let turn = 0; turn < 2; turn++) {
    expect((await client.call('h5/recharge/pay', { orderId })).data).toEqual({
      got: 330,
      coins: before + 370,
    })
  }
  const other = await phoneOf(service, '13800000002')
  expect((await other.call('h5/recharge/pay', { orderId })).code).toBe(400)
})

test('nobody meets whom they have blocked among the people who light lamps', async () => {
  const seen = async (): Promise<number[]> =>
    (await client.call('h5/party/info')).data.people.map(({ userId }: { userId: number }) => userId)
  const before = await seen()
  expect(before).toHaveLength(4)
  const each = (path: string) =>
    Promise.all(before.map((friendId) => client.call(`social/friend/relation/${path}`, { friendId })))
  await each('black')
  expect((await seen()).filter((id) => before.includes(id))).toEqual([])
  await each('recover')
})

test('earnings become a membership, and are taken once', async () => {
  const { world } = service
  const me = world.personByPhone('13800000001') ?? expect.fail()
  me.vip = false
  world.ledger.add(me.id, '聊天消息', { cash: 7000 })
  const { cash, price } = (await client.call('h5/vip/exchange')).data
  // The second request is a repetition: the answer to the first was lost.
  for (let turn = 0; turn < 2; turn++)
    expect((await client.call('h5/vip/exchange/pay', { cash })).data).toEqual({ remaining: 31 })
  expect([me.vip, world.ledger.cashOf(me.id)]).toEqual([true, cash - price])
  // Another month costs as much again.
  expect((await client.call('h5/vip/exchange/pay', { cash: cash - price })).data).toEqual({ remaining: 62 })
  expect((await client.call('h5/vip/exchange/pay', { cash })).message).toContain('收益有变化')
})

test('only people who can be met have been invited, whoever begins a registration', async () => {
  const friends = async () => (await client.call('h5/invite/info')).data.friends
  const before = await friends()
  for (let i = 0; i < 9; i++) await phoneOf(service, `1391234567${i}`)
  expect([before.length, await friends()]).toEqual([3, before])
})
