import type { JsonMap } from '~/core/json'
import { type PayType, RechargeOrderResult, WxOrderInfo } from '~/wallet/pay/PayOrder'
import { CODE, refuse } from '../../call'
import { HttpError } from '../../http'
import { perWorld, type World } from '../../world'

/** The ways to pay that the service can offer; a tester chooses one. */
const ways = {
  both: { payTypes: 'WXPayApp,AlipayApp' },
  wechat: { payTypes: 'WXPayApp' },
  alipay: { payTypes: 'AlipayApp' },
  none: { payTypes: '' },
  /** Alipay behind the web page of another payment service. */
  gateway: { payTypes: 'AlipayApp', alipayAggregationType: 'LianAPPAlipay' },
  /** WeChat, played by a web page. */
  page: { payTypes: 'WXPayApp' },
} as const
type Way = keyof typeof ways

const current = perWorld((): { way: Way } => ({ way: 'both' }))

export const payTypesOf = (world: World): { payTypes: string; alipayAggregationType?: string } =>
  ways[current(world).way]

export function orderPayWays({ payments }: JsonMap, world: World): void {
  const way = String(payments)
  if (!Object.hasOwn(ways, way)) throw new HttpError(400, `One of these is expected: ${wayNames}`)
  current(world).way = way as Way
}
export const wayNames = Object.keys(ways).join(', ')

/** What the app passes on to a payment app for an order. */
export function payable(
  world: World,
  origin: string,
  orderNo: string,
  payType: PayType,
): RechargeOrderResult {
  const page = `${origin}web/cashier.html?order=${orderNo}`
  switch (payType) {
    case 'LianAPPAlipay':
      return RechargeOrderResult.make({ payload: JSON.stringify({ gateway_url: page }) })
    case 'AlipayApp':
      return RechargeOrderResult.make({ content: `app_id=local&out_trade_no=${orderNo}&sign=local` })
    case 'WXPayApp':
      return RechargeOrderResult.make({
        content: WxOrderInfo.write({
          appid: 'local-wechat',
          partnerid: 'local-shop',
          prepayid: orderNo,
          noncestr: 'local',
          package: 'Sign=WXPay',
          sign: 'local',
          timestamp: String(Math.floor(world.now() / 1000)),
        }),
        contentString: current(world).way === 'page' ? page : '',
      })
    default:
      // Each way has its branch, or this does not compile.
      payType satisfies never
      throw refuse(CODE.badRequest, '不支持该支付方式')
  }
}
