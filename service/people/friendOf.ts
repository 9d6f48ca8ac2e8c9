import { parseInt } from '~/core/json'
import { isAiRobotUserId } from '~/im/userIds'
import { bodyText, type Call, CODE, refuse } from '../call'
import { deletions } from '../features/account/deletions'
import type { Person } from './Person'

/** Whether the user can't meet this person: a companion that has not been approved is shown to its maker alone. */
export const isHiddenFrom = (me: Person, { onlyFor }: Person): boolean =>
  onlyFor !== null && onlyFor !== me.id

/** The refusal of a request about a companion that was deleted, or that the user can't meet. */
export const companionGone = () => refuse(2501, '该AI伙伴已下线')

/** The refusal of a request about somebody whom the user can't meet. */
export const personGone = (id: unknown) =>
  isAiRobotUserId(String(id)) ? companionGone() : refuse(CODE.badRequest, '用户不存在')

/** The person whom a request names; refuses the request when it names the user, or nobody whom they can meet. */
export function friendOf({ world, me }: Call, id: unknown): Person {
  const friend = world.person(parseInt(id))
  if (!friend || friend.id === me.id || isHiddenFrom(me, friend)) throw personGone(id)
  return friend
}

/**
 * The person whom a request writes to, greets, calls or gives something. Refuses the request when their account is about
 * to be deleted, so it comes before anything is paid for.
 */
export function receiverOf(call: Call, id: unknown): Person {
  const friend = friendOf(call, id)
  if (deletions(call.world).has(friend.id)) throw refuse(CODE.badRequest, '对方正在注销账号，无法联系')
  return friend
}

/** The other side of a chat, which a request names by the person's id or by their messaging id. */
export const chatPeerOf = (call: Call): Person =>
  friendOf(call, call.body.friendId ?? bodyText(call, 'imFriendId').replace(/^.*_/, ''))
