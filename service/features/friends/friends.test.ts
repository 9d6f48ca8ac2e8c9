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

test('nobody is told by name of a friendship that somebody ends whom they have blocked', async () => {
  const [her, him] = await Promise.all([phoneOf(service, '13800000001'), phoneOf(service, '13800000002')])
  relations(service.world).set(HER, HIM, 1000)
  await her.call('social/friend/relation/black', { friendId: HIM })
  const notice = vi.spyOn(service.world.im, 'notice').mockClear()
  await him.call('social/friend/relation/dismiss', { friendId: HER })
  expect(relations(service.world).between(HER, HIM).value).toBe(0)
  expect(notice).not.toHaveBeenCalled()
})
