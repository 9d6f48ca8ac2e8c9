import { parseInt } from '~/core/json'
import { CODE, refuse } from '../../call'
import type { Handler } from '../../feature'
import type { Person } from '../../people/Person'
import type { World } from '../../world'
import { spendEarnings } from '../income/spendEarnings'
import { memberships } from './memberships'

/** What a membership costs in earnings, in fen: less than in money. */
const PRICE = 3000
const DAYS = 31

/** Whether the user has earned enough to pay for a membership with it. */
export const mayExchange = ({ ledger }: World, { id }: Person): boolean => ledger.cashOf(id) >= PRICE

/** The endpoints of a web page that gives a membership for what the user has earned. */
export const exchangeEndpoints: Readonly<Record<string, Handler>> = {
  'h5/vip/exchange': ({ me, world }) => ({ cash: world.ledger.cashOf(me.id), price: PRICE, days: DAYS }),

  /** Pays with the user's earnings. The request names the sum that the user has seen. */
  'h5/vip/exchange/pay'({ me, world, body }) {
    const seen = parseInt(body.cash)
    if (seen < PRICE) throw refuse(CODE.badRequest, '收益还不够兑换会员')
    if (spendEarnings(world, me, { title: '兑换会员', sum: PRICE, seen }))
      memberships(world).extend(me, DAYS, false)
    return { remaining: memberships(world).remainingDays(me) }
  },
}
