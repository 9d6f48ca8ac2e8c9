import type { Person } from '../../people/Person'
import { SeededRandom } from '../../people/random'
import { perWorld, type World } from '../../world'
import { type OngoingCall, ongoingCalls } from './OngoingCalls'

const randoms = perWorld(() => new SeededRandom(23))

/**
 * People who live in the service take most calls after some seconds, and hang up after some minutes. Who isn't
 * online lets it ring.
 */
export function answerCall(world: World, call: OngoingCall): void {
  const resident: Person = call.receiver
  if (resident.phone !== null || !resident.chatty || !world.isOnline(resident)) return
  const random = randoms(world)
  const takes = random.chance(0.85)
  const answer = () => {
    if (call.result) return
    if (!takes) return ongoingCalls(world).end(call, 'refused', resident)
    ongoingCalls(world).accept(call)
    const hangUp = () => ongoingCalls(world).end(call, 'finished', resident)
    setTimeout(hangUp, random.between(120, 600) * 1000).unref()
  }
  setTimeout(answer, random.between(2500, 6000)).unref()
}
