import { expect, test } from 'vitest'
import type { Person } from '../../people/Person'
import { World } from '../../world'
import { deletions } from '../account/deletions'
import { purchases } from '../wallet/Purchases'
import { DAY, memberships } from './memberships'
import { vipOffer } from './plans'
import { settleMemberships } from './renewals'

test.each([
  { tplId: 102, name: 'a month ends', isMember: false, paid: 0 },
  { tplId: 101, name: 'whoever has agreed to it pays once for the next month', isMember: true, paid: 30 },
  {
    tplId: 101,
    name: 'whoever has cancelled it pays no more',
    quit: (world: World, me: Person) => memberships(world).stopRenewing(me),
    isMember: false,
    paid: 0,
  },
  {
    tplId: 101,
    name: 'whoever gives up their account pays no more',
    quit: (world: World, me: Person) => deletions(world).begin(me.id),
    isMember: false,
    paid: 0,
  },
])('$name', ({ tplId, quit, isMember, paid }) => {
  let now = 1_800_000_000_000
  const world = new World(() => now)
  const me = world.personByPhone('13800000002') ?? expect.fail()
  memberships(world).end(me)
  vipOffer(tplId, { world, me })?.deliver(world, me.id, 'AlipayApp')

  now += 29 * DAY
  settleMemberships(world)
  expect([me.vip, purchases(world).withoutInvoice(me.id)]).toEqual([true, 0])
  quit?.(world, me)
  now += 2 * DAY
  for (let time = 0; time < 3; time++) settleMemberships(world)
  expect([me.vip, purchases(world).withoutInvoice(me.id)]).toEqual([isMember, paid])
  expect(memberships(world).remainingDays(me)).toBe(isMember ? 31 : 0)
})
