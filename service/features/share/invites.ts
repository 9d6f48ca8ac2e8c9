import type { Person } from '../../people/Person'
import { perWorld, type World } from '../../world'

export const INVITE_REWARD = 50

interface Invited {
  readonly friend: Person
  /** ms since the epoch */
  readonly at: number
}
const invited = perWorld(() => new Map<number, Invited[]>())

/** The users who have joined with this person's code, the last one first. */
export const invitedBy = (world: World, { id }: Person): readonly Invited[] => invited(world).get(id) ?? []

export const inviteCodeOf = ({ id }: Person): string => String(id * 7)

/** The person to whom an invitation's code belongs; null for nobody. */
export function inviterOf(world: World, code: string): Person | null {
  const inviter = world.person(Number(code) / 7)
  return inviter?.regComplete && inviter.kind === 'human' ? inviter : null
}

/** Gives the inviter and the invited user their coins. */
export function acceptInvite(world: World, me: Person, inviter: Person): void {
  invited(world).set(inviter.id, [{ friend: me, at: world.now() }, ...invitedBy(world, inviter)])
  world.ledger.add(inviter.id, '邀请好友', { coins: INVITE_REWARD, friendId: me.id })
  world.ledger.add(me.id, '受邀加入', { coins: INVITE_REWARD, friendId: inviter.id })
}

/** The address in the QR codes of an inviter: a page that anybody can open. */
export const joinAddress = (origin: string, inviter: Person): string =>
  `${origin}web/join.html?code=${inviteCodeOf(inviter)}`
