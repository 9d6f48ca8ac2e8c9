import { bodyText, CODE, refuse } from '../../call'
import type { Handler } from '../../feature'
import { perWorld } from '../../world'

const packs = [
  { id: 1, coins: 60, gift: 0, fen: 600 },
  { id: 2, coins: 300, gift: 30, fen: 3000 },
  { id: 3, coins: 680, gift: 90, fen: 6800 },
  { id: 4, coins: 980, gift: 150, fen: 9800 },
  { id: 5, coins: 1980, gift: 360, fen: 19800 },
  { id: 6, coins: 3280, gift: 720, fen: 32800 },
]

interface Order {
  readonly userId: number
  readonly got: number
  isPaid: boolean
}
const orders = perWorld(() => new Map<string, Order>())

/** Coins on a web page. The payment itself always succeeds; an order is paid once, however often it is asked. */
export const shopEndpoints: Readonly<Record<string, Handler>> = {
  'h5/recharge/packs': ({ me, world }) => ({ coins: world.ledger.coinsOf(me.id), packs }),

  'h5/recharge/order'(call) {
    const pack = packs.find(({ id }) => id === call.body.packId)
    if (!pack) throw refuse(CODE.badRequest, '请选择充值金额')
    const known = orders(call.world)
    const orderId = `H5${call.world.now()}${known.size}`
    known.set(orderId, { userId: call.me.id, got: pack.coins + pack.gift, isPaid: false })
    return { orderId }
  },

  'h5/recharge/pay'(call) {
    const { me, world } = call
    const order = orders(world).get(bodyText(call, 'orderId'))
    if (order?.userId !== me.id) throw refuse(CODE.badRequest, '订单不存在，请重新下单')
    if (!order.isPaid) {
      order.isPaid = true
      world.ledger.add(me.id, '充值', { coins: order.got })
    }
    return { coins: world.ledger.coinsOf(me.id), got: order.got }
  },
}
