import type { World } from '../world'
import type { Person } from './Person'

const MINUTE = 60_000

/** Whether a person is online, in the fields that the app's records have for it. */
export const presenceOf = (world: World, person: Person) =>
  world.isOnline(person)
    ? { onlineStatus: 'Online', onlineStatusText: '在线' }
    : { onlineStatus: 'Offline', onlineStatusText: agoText(world.now() - person.lastSeen) }

/** Notes that somebody has done something that others learn of, so that nobody was last seen before that. */
export function wasHere(person: Person, time: number): void {
  person.lastSeen = Math.max(person.lastSeen, time)
}

/** Says how long ago something was, as lists write it. `ms` is the time that has passed. */
export function agoText(ms: number): string {
  if (ms < 60 * MINUTE) return `${Math.max(1, Math.round(ms / MINUTE))}分钟前`
  const hours = Math.round(ms / (60 * MINUTE))
  return hours < 24 ? `${hours}小时前` : `${Math.round(hours / 24)}天前`
}
