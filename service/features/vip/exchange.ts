import { parseInt } from '~/core/json'
import { CODE, refuse } from '../../call'
import type { Handler } from '../../feature'
import type { Person } from '../../people/Person'
import type { World } from '../../world'
import { memberships } from './memberships'

/** In fen: less than a month costs in money. */
const PRICE = 3000
const DAYS = 31

/** Whoever has earned enough may have a membership for it. */
export const mayExchange = ({ ledger }: World, { id }: Person): boolean => ledger.cashOf(id) >= PRICE

/** A web page that gives a membership for what the user has earned. */
export const exchangeEndpoints: Readonly<Record<string, Handler>> = {
  'h5/vip/exchange': ({ me, world }) => ({ cash: world.ledger.cashOf(me.id), price: PRICE, days: DAYS }),

  /** The earnings that the user has seen come with it: asked again after a lost answer, it takes nothing twice. */
  'h5/vip/exchange/pay'({ me, world, body }) {
    if (parseInt(body.cash) !== world.ledger.cashOf(me.id))
      throw refuse(CODE.badRequest, '收益有变化，请返回后重新进入')
    if (!mayExchange(world, me)) throw refuse(CODE.badRequest, '收益还不够兑换会员')
    world.ledger.add(me.id, '兑换会员', { cash: -PRICE })
    memberships(world).extend(me, DAYS, false)
    return { remaining: memberships(world).remainingDays(me) }
  },
}
