import { expect, test } from 'vitest'
import { blankPerson } from '../../people/people'
import { World } from '../../world'
import { signIns } from './signIns'

test('seven days in a row bring more each day, a missed one begins anew, and none pays twice', () => {
  let now = Date.UTC(2026, 4, 1, 1)
  const world = new World(() => now)
  const me = blankPerson(30_000, null, now)
  const coins = () => world.ledger.coinsOf(me.id)
  const today = () => signIns(world).infoOf(me, '')
  const signToday = () => {
    const before = coins()
    const { nowDayIndex } = today()
    for (let time = 0; time < 2; time++) signIns(world).sign(me, nowDayIndex)
    expect(today().signDetailList.filter(({ hasSigned }) => hasSigned)).toHaveLength(nowDayIndex)
    now += 24 * 60 * 60 * 1000
    return [nowDayIndex, coins() - before]
  }
  const days = Array.from({ length: 8 }, signToday)
  expect(days.map(([day]) => day)).toEqual([1, 2, 3, 4, 5, 6, 7, 1])
  expect(days[6]?.[1]).toBe(88)
  // The dialog of the day before, which has been open over midnight.
  expect(() => signIns(world).sign(me, 1)).toThrow('新的一天')
  now += 24 * 60 * 60 * 1000
  expect(signToday()).toEqual([1, 10])
})

test('whoever wants it is reminded once on each day on which they have not signed in', () => {
  let now = Date.UTC(2026, 4, 1)
  const world = new World(() => now)
  const [me, other] = ['13800000001', '13800000002'].map((phone) => world.personByPhone(phone))
  if (!me || !other) return expect.unreachable()
  const reminded: number[] = []
  world.im = { ...world.im, notice: (userId) => void reminded.push(userId) }
  const laterReminders = (hours: number) => {
    now += hours * 3_600_000
    for (let time = 0; time < 2; time++) signIns(world).remind()
    return reminded.splice(0)
  }
  signIns(world).flipReminder(me)
  signIns(world).infoOf(other, '')
  expect([laterReminders(0), laterReminders(1), laterReminders(3)]).toEqual([[], [me.id], []])
  now += 20 * 3_600_000
  signIns(world).sign(me, signIns(world).infoOf(me, '').nowDayIndex)
  expect([laterReminders(3), laterReminders(24)]).toEqual([[], [me.id]])
})
