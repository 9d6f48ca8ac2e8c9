import type { Person } from '../../people/Person'
import type { World } from '../../world'
import { filedReports } from '../reports/filedReports'

/** The points that everybody begins with, those for a checked portrait, and those that each report takes. */
const START = 80
const TRUE_PROFILE = 10
const REPORT = 15

const scoreOf = (world: World, person: Person): number =>
  Math.max(
    0,
    START +
      (person.realPerson ? TRUE_PROFILE : 0) +
      (person.realName ? TRUE_PROFILE : 0) -
      REPORT * filedReports(world).against(person.id).length,
  )

/** How well a user treats others, in points, and how many percent of the people do worse. */
export function mannersOf(world: World, me: Person) {
  const score = scoreOf(world, me)
  const others = [...world.people.values()].filter(({ kind, id }) => kind === 'human' && id !== me.id)
  const worse = others.filter((other) => scoreOf(world, other) < score).length
  return { score, better: Math.round((100 * worse) / Math.max(1, others.length)) }
}
