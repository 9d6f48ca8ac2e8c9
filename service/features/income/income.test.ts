import { expect, test } from 'vitest'
import { phoneOf, testService } from '../../testService'
import { bindings } from '../account/bindings'
import { filedReports } from '../reports/filedReports'

const service = await testService()
const { world } = service
const [client, other] = [await phoneOf(service, '13800000001'), await phoneOf(service, '13800000002')]
const me = world.personByPhone('13800000001') ?? expect.fail()

test('users see what they have earned, and get it once they may', async () => {
  world.ledger.add(me.id, '聊天收益', { cash: 4990 - world.ledger.cashOf(me.id) })
  const seen = async () => (await client.call('h5/income')).data.cash
  const withdraw = async (cash: number) => (await client.call('h5/income/withdraw', { cash })).message
  expect([await seen(), (await other.call('h5/income')).data.cash]).toEqual([
    4990,
    world.ledger.cashOf(world.personByPhone('13800000002')?.id ?? 0),
  ])

  me.realName = false
  expect(await withdraw(4990)).toBe('请先完成实名认证')
  me.realName = true
  bindings(world).unbind('weixin', me.id)
  expect(await withdraw(4990)).toBe('请先绑定支付宝或微信')
  bindings(world).bind('weixin', 'an account', me.id)
  expect(await withdraw(4990)).toBe('满50元可以提现')
  world.ledger.add(me.id, '礼物收益', { cash: 10 })
  expect(await withdraw(6000)).toContain('收益有变化')
  // The second request is a repetition: the answer to the first was lost.
  for (let turn = 0; turn < 2; turn++)
    expect((await client.call('h5/income/withdraw', { cash: 5000 })).data).toEqual({ paid: 5000 })
  expect(await seen()).toBe(0)
  world.ledger.add(me.id, '礼物收益', { cash: 10 })
  expect([await withdraw(5000), await seen()]).toEqual(['收益有变化，请确认后再试', 10])
})

test('a report costs points of manners', async () => {
  const manners = async () => (await client.call('h5/manners')).data
  const before = await manners()
  filedReports(world).file({ authorId: 10_901, targetId: me.id, type: '其他', detail: '', pics: [] })
  const after = await manners()
  expect(after.score).toBeLessThan(before.score)
  expect(after.better).toBeLessThanOrEqual(before.better)
})
