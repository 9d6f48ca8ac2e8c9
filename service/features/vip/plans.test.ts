import { expect, test } from 'vitest'
import { World } from '../../world'
import { giveCoupon, plansFor, vipOffer } from './plans'

test('whoever sees a price pays no more than that, also when the coupon ends meanwhile, and uses it once', () => {
  let now = 1_800_000_000_000
  const world = new World(() => now)
  const buyer = { world, me: world.personByPhone('13800000002') ?? expect.fail() }
  const shown = () => plansFor(buyer, '').find(({ tplId }) => tplId === 103) ?? expect.fail()
  const price = () => vipOffer(103, buyer)?.yuan
  giveCoupon(buyer, 6.7)
  expect([shown().money, shown().coupon?.expireSecond, price()]).toEqual([98, 6, 98])
  now += 6000
  // The app asks again when its clock has run down: the coupon is gone then.
  expect([shown().money, shown().coupon, price()]).toEqual([118, null, 98])
  now += 20_000
  expect(price()).toBe(118)

  giveCoupon(buyer, 60)
  // Many orders with one coupon: whichever is paid first closes the others.
  const [first, second] = [vipOffer(103, buyer), vipOffer(103, buyer)]
  expect(second?.isOver?.()).toBe(false)
  first?.deliver(world, buyer.me.id, 'AlipayApp')
  expect(second?.isOver?.()).toBe(true)
  expect([shown().money, price()]).toEqual([118, 118])
})

test('nobody is proposed a second plan that renews itself', () => {
  const world = new World(() => 1_800_000_000_000)
  const buyer = { world, me: world.personByPhone('13800000002') ?? expect.fail() }
  const proposed = () => plansFor(buyer, '').filter(({ selected }) => selected)
  expect(proposed().map(({ cyclePay }) => cyclePay)).toEqual([true])
  vipOffer(101, buyer)?.deliver(world, buyer.me.id, 'AlipayApp')
  expect(proposed().map(({ cyclePay }) => cyclePay)).toEqual([false])
})
