import { expect, test } from 'vitest'
import { phoneOf, testService } from '../../testService'
import { coinPacks } from './coinPacks'

const client = await phoneOf(await testService(), '13800000001')

test('the pack that is called the best gives the most coins for the money', () => {
  const [best] = coinPacks.toSorted((a, b) => b.coins / b.yuan - a.coins / a.yuan)
  expect(coinPacks.filter(({ tag }) => tag === 'best')).toEqual([best])
})

test('the price for newcomers ends with the first purchase', async () => {
  const first = async () => (await client.call('user/pay/recharge/info')).data.tplList[0]
  expect((await first()).leftTag).toContain('tag-first')
  const { orderId } = (await client.call('h5/recharge/order', { packId: 1 })).data
  await client.call('h5/recharge/pay', { orderId })
  expect([(await first()).leftTag, (await first()).tips]).toEqual(['', ''])
})
