import { SingleAnniversary } from '~/social/cp/CpGuideInfo'
import type { Person } from '../../people/Person'

const DAY = 24 * 3_600_000

const festivals = [
  { festival: 'Valentine', month: 2, day: 14, name: '情人节', desc: '今天适合说一句平时说不出口的话' },
  { festival: 'May20', month: 5, day: 20, name: '520', desc: '把喜欢说给对方听吧' },
  { festival: 'August7', month: 8, day: 19, name: '七夕', desc: '今晚一起抬头看看星星' },
  { festival: 'Christmas', month: 12, day: 25, name: '圣诞节', desc: '记得给对方准备一份小礼物' },
]

/** The birthdays of two friends and some other days, the nearest first. */
export function anniversariesOf(people: readonly Person[], now: number): SingleAnniversary[] {
  const today = new Date(now).setHours(0, 0, 0, 0)
  const daysTo = (month: number, day: number) => {
    const year = new Date(now).getFullYear()
    const next = [year, year + 1].map((one) => new Date(one, month - 1, day).getTime())
    return Math.round(((next.find((time) => time >= today) ?? today) - today) / DAY)
  }
  const birthdays = people.map(({ id, birthday }) => {
    const [, month = 1, day = 1] = birthday.split('-').map(Number)
    return SingleAnniversary.make({ birthday: 'True', userId: id, diffDays: daysTo(month, day) })
  })
  const others = festivals.map(({ festival, month, day, name, desc }) =>
    SingleAnniversary.make({
      festival,
      festivalName: name,
      festivalDesc: desc,
      diffDays: daysTo(month, day),
    }),
  )
  return [...birthdays, ...others].sort((a, b) => a.diffDays - b.diffDays)
}
