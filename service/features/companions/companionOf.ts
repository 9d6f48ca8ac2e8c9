import { parseInt } from '~/core/json'
import type { Call } from '../../call'
import { companionGone, isHiddenFrom } from '../../people/friendOf'
import type { Person } from '../../people/Person'

/** The companion that a request names; refuses the request when there is none that the user can meet. */
export function companionOf({ world, body, me }: Call): Person {
  const companion = world.person(parseInt(body.robotId))
  if (companion?.kind !== 'ai' || isHiddenFrom(me, companion)) throw companionGone()
  return companion
}
