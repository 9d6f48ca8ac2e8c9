import { parseInt } from '~/core/json'
import { bodyText, type Call, CODE, refuse } from '../call'
import type { Person } from './Person'

/** Companions are approved before others can meet them. */
export const isHiddenFrom = (me: Person, { onlyFor }: Person): boolean =>
  onlyFor !== null && onlyFor !== me.id

/** Somebody else whom a request names. */
export function friendOf({ world, me }: Call, id: unknown): Person {
  const friend = world.person(parseInt(id))
  if (!friend || friend.id === me.id || isHiddenFrom(me, friend)) throw refuse(CODE.badRequest, '用户不存在')
  return friend
}

/** The other side of a chat, named by number or by messaging id. */
export const chatPeerOf = (call: Call): Person =>
  friendOf(call, call.body.friendId ?? bodyText(call, 'imFriendId').replace(/^.*_/, ''))
