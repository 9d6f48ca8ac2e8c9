import { expect, test } from 'vitest'
import { World } from '../../world'
import { deletions } from '../account/deletions'
import { purchases } from '../wallet/Purchases'
import { DAY, memberships } from './memberships'
import { vipOffer } from './plans'
import { settleMemberships } from './renewals'

test.each<{ tplId: number; name: string; leaves?: boolean; isMember: boolean; paid: number }>([
  { tplId: 102, name: 'a month ends', isMember: false, paid: 0 },
  { tplId: 101, name: 'whoever has agreed to it pays once for the next month', isMember: true, paid: 30 },
  { tplId: 101, name: 'whoever gives up their account pays no more', leaves: true, isMember: false, paid: 0 },
])('$name', ({ tplId, leaves, isMember, paid }) => {
  let now = 1_800_000_000_000
  const world = new World(() => now)
  const me = world.personByPhone('13800000002') ?? expect.fail()
  memberships(world).end(me)
  vipOffer(tplId, { world, me })?.deliver(world, me.id, 'AlipayApp')

  now += 29 * DAY
  settleMemberships(world)
  expect([me.vip, purchases(world).withoutInvoice(me.id)]).toEqual([true, 0])
  if (leaves) deletions(world).begin(me.id)
  now += 2 * DAY
  for (let time = 0; time < 3; time++) settleMemberships(world)
  expect([me.vip, purchases(world).withoutInvoice(me.id)]).toEqual([isMember, paid])
  expect(memberships(world).remainingDays(me)).toBe(isMember ? 31 : 0)
})
