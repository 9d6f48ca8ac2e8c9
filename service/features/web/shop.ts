import { bodyText, CODE, refuse } from '../../call'
import type { Handler } from '../../feature'
import { coinOffer, coinPacks } from '../wallet/coinPacks'
import { purchases } from '../wallet/Purchases'

/** The packs that the page offers: six fill it. */
const packs = coinPacks
  .slice(0, 6)
  .map(({ tplId, coins, given, yuan }) => ({ id: tplId, coins: coins - given, gift: given, fen: yuan * 100 }))

/**
 * The endpoints of a web page that sells coins. A payment always succeeds; an order is paid once, however often it is
 * asked for.
 */
export const shopEndpoints: Readonly<Record<string, Handler>> = {
  'h5/recharge/packs': ({ me, world }) => ({ coins: world.ledger.coinsOf(me.id), packs }),

  'h5/recharge/order'({ me, world, body }) {
    const offer = packs.some(({ id }) => id === body.packId) ? coinOffer(Number(body.packId)) : null
    if (!offer) throw refuse(CODE.badRequest, '请选择充值金额')
    const { title, yuan } = offer
    const deliver = () => offer.deliver(world, me.id, 'H5')
    return { orderId: purchases(world).order({ userId: me.id, title, yuan, deliver }) }
  },

  'h5/recharge/pay'(call) {
    const { me, world } = call
    const order = purchases(world).find(bodyText(call, 'orderId'))
    if (order?.userId !== me.id) throw refuse(CODE.badRequest, '订单不存在，请重新下单')
    purchases(world).pay(order)
    return { coins: world.ledger.coinsOf(me.id), got: Number.parseInt(order.title, 10) }
  },
}
