import { dayInChina, dayText } from '~/core/calendar'
import { ClockInfoBean } from '~/social/space/spaceModels'
import { dayOf } from '../../dates'
import type { Person } from '../../people/Person'
import { SeededRandom } from '../../people/random'
import { demoPeople, relations } from '../../people/relations'
import { perWorld, type World } from '../../world'
import { growCloser } from '../intimacy/closeness'
import { SPACE_LEVEL } from '../intimacy/privileges'

const DAY = 24 * 3_600_000
const MONTHS = 4
const AWARD = 100

/** On which days people have written to their close friends: a message counts as clocking in. */
class Clocks {
  /** When somebody has first written to a friend on a day: "2026-03-07 8 9" is for user 8, who has written to 9. */
  readonly #times = new Map<string, number>()

  constructor(private readonly world: World) {}

  /** Notes that a user has written to a friend. Once each of the two has written on a day, they grow closer. */
  clockIn(me: Person, friend: Person): void {
    const now = this.world.now()
    const isFirst = this.note(me, friend, now)
    if (isFirst && this.#has(dayOf(now), friend, me)) growCloser(this.world, me, friend, AWARD)
  }

  /** Notes when a user has written to a friend; false when they have clocked in on that day already. */
  note(me: Person, friend: Person, time: number): boolean {
    const own = keyOf(dayOf(time), me, friend)
    if (this.#times.has(own)) return false
    this.#times.set(own, time)
    return true
  }

  /** When the two have clocked in together: on each day the time of the second one, in ms since the epoch. */
  bothClocked(me: Person, friend: Person): number[] {
    const ends = keyOf('', me, friend)
    return [...this.#times].flatMap(([key, time]) => {
      const other = key.endsWith(ends) && this.#times.get(keyOf(key.slice(0, -ends.length), friend, me))
      return other ? Math.max(time, other) : []
    })
  }

  month(me: Person, friend: Person, wanted: string): ClockInfoBean {
    const now = dayInChina(this.world.now())
    const monthList = Array.from({ length: MONTHS }, (_, back) => {
      const first = new Date(now.getFullYear(), now.getMonth() - back, 1)
      return `${first.getFullYear()}-${first.getMonth() + 1}`
    })
    const clockMonth = monthList.includes(wanted) ? wanted : (monthList[0] ?? '')
    const [year = 0, month = 0] = clockMonth.split('-').map(Number)
    const [female, male] = me.sex === 'Female' ? [me, friend] : [friend, me]
    const yesNo = (yes: boolean) => (yes ? 'True' : 'False')
    const clockList = Array.from({ length: new Date(year, month, 0).getDate() }, (_, index) => {
      const day = dayText(new Date(year, month - 1, index + 1))
      return {
        day: index + 1,
        femaleClocked: yesNo(this.#has(day, female, male)),
        maleClocked: yesNo(this.#has(day, male, female)),
      }
    }).filter(({ femaleClocked, maleClocked }) => femaleClocked === 'True' || maleClocked === 'True')
    return ClockInfoBean.make({ clockMonth, monthList, clockList, clockDays: this.#inARow(me, friend) })
  }

  #has = (day: string, one: Person, other: Person) => this.#times.has(keyOf(day, one, other))

  /** On how many days in a row each of the two has written; today counts once both have. */
  #inARow(me: Person, friend: Person): number {
    const both = (time: number) => {
      const day = dayOf(time)
      return this.#has(day, me, friend) && this.#has(day, friend, me)
    }
    const today = this.world.now()
    let days = both(today) ? 1 : 0
    for (let time = today - DAY; both(time); time -= DAY) days++
    return days
  }
}

const keyOf = (day: string, one: Person, other: Person) => `${day} ${one.id} ${other.id}`

/** Who was close before the service's start begins with a past. */
export const clocks = perWorld((world) => {
  const all = new Clocks(world)
  const random = new SeededRandom(52)
  for (const person of demoPeople(world)) {
    for (const { id, intimacy } of relations(world).friendsOf(person.id)) {
      const friend = world.person(id)
      const opening = intimacy.reached[SPACE_LEVEL]
      if (!friend || opening === undefined) continue
      for (let time = world.startedAt - DAY; time > opening; time -= DAY) {
        const earlier = () => time - random.between(0, 12 * 60) * 60_000
        if (random.chance(0.7)) all.note(person, friend, earlier())
        if (random.chance(0.6)) all.note(friend, person, earlier())
      }
    }
  }
  return all
})
