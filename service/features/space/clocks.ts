import { dayText } from '~/core/calendar'
import { ClockInfoBean } from '~/social/space/spaceModels'
import type { Person } from '../../people/Person'
import { SeededRandom } from '../../people/random'
import { demoPeople, relations } from '../../people/relations'
import { perWorld, type World } from '../../world'
import { growCloser } from '../intimacy/closeness'
import { areCp } from '../intimacy/cpTasks'

const DAY = 24 * 3_600_000
const MONTHS = 4
const AWARD = 100

/** On which days people have written to their close friends: a message counts as clocking in. */
class Clocks {
  /** Entries such as "2026-03-07 8 9": on this day user 8 has written to user 9. */
  readonly #days = new Set<string>()

  constructor(private readonly world: World) {}

  /** Notes that a user has written to a friend. Once each of the two has written on a day, they grow closer. */
  clockIn(me: Person, friend: Person, time = this.world.now()): void {
    const day = dayText(new Date(time))
    const own = `${day} ${me.id} ${friend.id}`
    if (this.#days.has(own)) return
    this.#days.add(own)
    if (this.#has(day, friend, me) && time === this.world.now()) growCloser(this.world, me, friend, AWARD)
  }

  month(me: Person, friend: Person, wanted: string): ClockInfoBean {
    const now = new Date(this.world.now())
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

  #has = (day: string, one: Person, other: Person) => this.#days.has(`${day} ${one.id} ${other.id}`)

  /** On how many days in a row each of the two has written; today counts once both have. */
  #inARow(me: Person, friend: Person): number {
    const both = (time: number) => {
      const day = dayText(new Date(time))
      return this.#has(day, me, friend) && this.#has(day, friend, me)
    }
    const today = this.world.now()
    let days = both(today) ? 1 : 0
    for (let time = today - DAY; both(time); time -= DAY) days++
    return days
  }
}

export const clocks = perWorld((world) => {
  const all = new Clocks(world)
  const random = new SeededRandom(52)
  for (const person of demoPeople(world)) {
    for (const { id, intimacy } of relations(world).friendsOf(person.id)) {
      const friend = world.person(id)
      if (!friend || !areCp(intimacy.level)) continue
      for (let back = 1; back < 90; back++) {
        const time = world.now() - back * DAY
        if (random.chance(0.7)) all.clockIn(person, friend, time)
        if (random.chance(0.6)) all.clockIn(friend, person, time)
      }
    }
  }
  return all
})
