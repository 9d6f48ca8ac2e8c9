import { IntimateBean } from '~/im/models/IntimateBean'
import type { Person } from '../../people/Person'
import { relations } from '../../people/relations'
import type { World } from '../../world'

/** How close two people are, as a chat shows it. */
export function intimacyOf(world: World, me: Person, friend: Person): IntimateBean {
  const { level, value } = relations(world).between(me.id, friend.id)
  return IntimateBean.make({
    intimateLevel: level,
    nextIntimateLevel: level + 1,
    intimateNum: value,
    nextIntimateNum: 10 * (level + 1) ** 2,
    imUserId: String(friend.id),
    userIds: [me.id, friend.id],
  })
}

/** Brings two people closer, for a message, a gift or a task, and tells each of them. */
export function growCloser(world: World, me: Person, friend: Person, by: number): void {
  const { value, change } = relations(world).between(me.id, friend.id)
  relations(world).set(me.id, friend.id, value + by, change + by)
  tellCloseness(world, me, friend)
}

/** Ends the closeness of two people, and tells each of them. */
export function endCloseness(world: World, me: Person, friend: Person): void {
  relations(world).end(me.id, friend.id)
  tellCloseness(world, me, friend)
}

function tellCloseness(world: World, me: Person, friend: Person): void {
  const news = IntimateBean.write(intimacyOf(world, me, friend))
  for (const { id } of [me, friend]) world.im.push(id, 'IntimateChange', news)
}
