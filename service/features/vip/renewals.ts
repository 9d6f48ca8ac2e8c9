import type { Call } from '../../call'
import type { World } from '../../world'
import { deletions } from '../account/deletions'
import type { Offer } from '../wallet/offers'
import { purchases } from '../wallet/Purchases'
import { DAY, memberships } from './memberships'
import { renewingOffer } from './plans'

/** Orders a membership that Alipay pays for again and again; gives the order's number. */
export function orderRenewing({ world, me }: Pick<Call, 'world' | 'me'>, offer: Offer): string {
  const deliver = () => offer.deliver(world, me.id, 'AlipayApp')
  return purchases(world).order({ userId: me.id, title: offer.title, yuan: offer.yuan, deliver })
}

/**
 * Ends the memberships that have run out. Members who have agreed to it pay for the next month a day before, unless they
 * are giving up their account.
 */
export function settleMemberships(world: World): void {
  for (const { person, until, renewsItself } of memberships(world).endingBy(world.now() + DAY)) {
    if (renewsItself && !deletions(world).has(person.id)) {
      const buyer = { world, me: person }
      const order = purchases(world).find(orderRenewing(buyer, renewingOffer(buyer)))
      if (order) purchases(world).pay(order)
    } else if (until <= world.now()) memberships(world).end(person)
  }
}
