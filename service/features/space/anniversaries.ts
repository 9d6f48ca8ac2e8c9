import { SingleAnniversary } from '~/social/cp/CpGuideInfo'
import type { Person } from '../../people/Person'

const DAY = 24 * 3_600_000

/** Writes the month and the day of the lunar calendar: "7/7", or "7bis/7" in a leap month. */
const lunarDay = new Intl.DateTimeFormat('en-u-ca-chinese', { month: 'numeric', day: 'numeric' })

/** The days from today to a day of the lunar calendar, which comes again after 384 days at most. */
function daysToLunar(today: number, month: number, day: number): number {
  const days = Array.from({ length: 385 }, (_, index) =>
    lunarDay.format(new Date(today).setHours(24 * index)),
  )
  return days.indexOf(`${month}/${day}`)
}

const festivals = [
  { festival: 'Valentine', month: 2, day: 14, name: '情人节', desc: '今天适合说一句平时说不出口的话' },
  { festival: 'May20', month: 5, day: 20, name: '520', desc: '把喜欢说给对方听吧' },
  { festival: 'August7', isLunar: true, month: 7, day: 7, name: '七夕', desc: '今晚一起抬头看看星星' },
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
  const others = festivals.map(({ festival, isLunar, month, day, name, desc }) =>
    SingleAnniversary.make({
      festival,
      festivalName: name,
      festivalDesc: desc,
      diffDays: isLunar ? daysToLunar(today, month, day) : daysTo(month, day),
    }),
  )
  return [...birthdays, ...others].sort((a, b) => a.diffDays - b.diffDays)
}
