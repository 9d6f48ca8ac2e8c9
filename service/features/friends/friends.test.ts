import { expect, test, vi } from 'vitest'
import { relations } from '../../people/relations'
import { phoneOf, testService } from '../../testService'

const service = await testService()
const [HER, HIM] = [10_901, 10_902]

test('whoever loses a friend is told once, and nobody hears of the end of a friendship that never was', async () => {
  const him = await phoneOf(service, '13800000002')
  const notice = vi.spyOn(service.world.im, 'notice')
  const push = vi.spyOn(service.world.im, 'push')
  expect(relations(service.world).between(HER, HIM).level).toBeGreaterThan(0)
  for (let time = 0; time < 3; time++) {
    expect((await him.call('social/friend/relation/dismiss', { friendId: HER })).code).toBe(200)
  }
  expect([notice, push].map(({ mock }) => mock.calls.filter(([to]) => to === HER).length)).toEqual([1, 1])
})
