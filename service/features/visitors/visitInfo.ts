import { VisitInfo } from '~/im/models/ChatHomeInfo'
import { ageOf, type Person } from '../../people/Person'
import { distanceText } from '../../people/positions'
import { acquaintancesOf } from '../../people/relations'
import type { World } from '../../world'

const NEW_VISITS = 9

/** Who has looked at the user's page lately. */
export function visitInfoOf(world: World, me: Person): VisitInfo | null {
  const visitors = acquaintancesOf(world, me, NEW_VISITS)
  const latest = visitors.at(-1)
  if (!latest) return null
  return VisitInfo.make({
    age: ageOf(latest, world.now()),
    city: latest.city,
    distance: distanceText(me, latest),
    headPic: latest.headPic,
    name: latest.nickname,
    visitCnt: visitors.length,
    lastThreeVisitors: visitors.slice(-3).map(({ headPic }) => headPic),
  })
}
