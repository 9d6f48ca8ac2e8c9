import { expect, test } from 'vitest'
import { phoneOf, testService } from '../../testService'

const client = await phoneOf(await testService(), '13800000001')

test('the price for newcomers ends with the first purchase', async () => {
  const first = async () => (await client.call('user/pay/recharge/info')).data.tplList[0]
  expect((await first()).leftTag).toContain('tag-first')
  const { orderId } = (await client.call('h5/recharge/order', { packId: 1 })).data
  await client.call('h5/recharge/pay', { orderId })
  expect([(await first()).leftTag, (await first()).tips]).toEqual(['', ''])
})
