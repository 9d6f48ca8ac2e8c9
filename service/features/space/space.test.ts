import { expect, test } from 'vitest'
import { CpInfoBean, CpMomentsResponse } from '~/social/space/spaceModels'
import { relations } from '../../people/relations'
import { phoneOf, testService } from '../../testService'
import { World } from '../../world'
import { ongoingCalls } from '../calls/OngoingCalls'
import { growCloser } from '../intimacy/closeness'
import { clocks } from './clocks'
import { momentsOf } from './moments'

const service = await testService()

test('who clocks in together grows closer by 100, once a day', () => {
  // Each look at the clock finds it a little later.
  let now = new Date(2027, 2, 8, 12).getTime()
  const world = new World(() => now++)
  const [her, him] = ['13800000001', '13800000002'].map((phone) => world.personByPhone(phone))
  if (!her || !him) return expect.unreachable()
  const value = () => relations(world).between(her.id, him.id).value
  const before = value()
  clocks(world).clockIn(her, him)
  expect(value()).toBe(before)
  for (let time = 0; time < 2; time++) clocks(world).clockIn(him, her)
  expect(value()).toBe(before + 100)
})

test('the days and times of a space are those of China', () => {
  const world = new World(() => Date.UTC(2027, 2, 31, 16, 5))
  const [her, him] = ['13800000001', '13800000002'].map((phone) => world.personByPhone(phone))
  if (!her || !him) return expect.unreachable()
  clocks(world).clockIn(her, him)
  clocks(world).clockIn(him, her)
  const { clockMonth, clockList } = clocks(world).month(her, him, '')
  expect([clockMonth, clockList.map(({ day }) => day)]).toEqual(['2027-4', [1]])
  expect(momentsOf(world, her, him)[0]?.createTime).toBe('2027-04-01 00:05:00')
})

test('a space tells what the two have done since it was opened; only old friends have a past', async () => {
  const { world } = service
  const phone = await phoneOf(service, '13800000002')
  const [her, friend, him] = ['13800000001', '13800000003', '13800000002'].map((number) =>
    world.personByPhone(number),
  )
  if (!her || !friend || !him) return expect.unreachable()
  const space = async (friendId: number) => {
    const { meetDays } = CpInfoBean.read((await phone.call('social/friend/cp/info', { friendId })).data)
    const { list } = CpMomentsResponse.read((await phone.call('social/friend/cp/moments', { friendId })).data)
    return { meetDays, told: list.map(({ textTpl }) => textTpl) }
  }

  growCloser(world, him, friend, 400)
  expect(await space(friend.id)).toEqual({ meetDays: 1, told: ['你们的好友空间开通了'] })
  world.ledger.add(him.id, '充值', { coins: 1000 })
  const call = ongoingCalls(world).ring(him, friend, true)
  ongoingCalls(world).accept(call)
  ongoingCalls(world).end(call, 'finished', him)
  clocks(world).clockIn(him, friend)
  clocks(world).clockIn(friend, him)
  expect((await space(friend.id)).told.sort()).toEqual([
    '你们完成了双方打卡，亲密度+100',
    '你们的好友空间开通了',
    '你们进行了${length}的视频通话',
  ])

  const old = await space(her.id)
  expect(old.meetDays).toBeGreaterThan(60)
  expect(old.told).toHaveLength(15)
})
