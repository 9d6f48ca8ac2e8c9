import { VisitInfo } from '~/im/models/ChatHomeInfo'
import { ageOf, type Person } from '../../people/Person'
import { cityText, distanceText } from '../../people/positions'
import type { World } from '../../world'
import { visits } from './visits'

/**
 * The people who have looked at the user's home page since the user last opened the list of visitors; null for nobody.
 */
export function visitInfoOf(world: World, me: Person): VisitInfo | null {
  const visitors = visits(world)
    .of(me.id)
    .filter(({ isNew }) => isNew)
    .flatMap(({ id }) => world.person(id) ?? [])
  const [latest] = visitors
  if (!latest) return null
  return VisitInfo.make({
    age: ageOf(latest, world.now()),
    city: cityText(me, latest),
    distance: distanceText(world, me, latest),
    headPic: latest.headPic,
    name: latest.nickname,
    visitCnt: visitors.length,
    lastThreeVisitors: visitors.slice(0, 3).map(({ headPic }) => headPic),
  })
}
