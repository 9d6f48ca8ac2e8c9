import { isJsonMap, parseJsonMap } from '~/core/json'
import { int, intOrNull, json, type RecordOf, record, text } from '~/core/record'

/** The ways to pay. "LianAPPAlipay" is Alipay through the web page of a payment gateway. */
export type PayType = 'WXPayApp' | 'AlipayApp' | 'LianAPPAlipay'

/** All ways among which users choose, in a view's own order. A list that lacks one does not compile. */
export type PayChoices<Left = Exclude<PayType, 'LianAPPAlipay'>, First = Left> = [Left] extends [never]
  ? readonly []
  : First extends Left
    ? readonly [First, ...PayChoices<Exclude<Left, First>>]
    : never

export const CreatePayForm = record('CreatePayForm', {
  payType: text(),
  tplId: int(),
  /** The place in the app where the user has ordered: "My", "Recom", "VipCenter" or "AIChat". */
  rechargeEntry: text(),
  /** The AI companion in whose chat the user has ordered. */
  robotId: intOrNull(),
})
export type CreatePayForm = RecordOf<typeof CreatePayForm>

export const RechargeOrderResult = record('RechargeOrderResult', {
  /** An object with the order for WeChat, or a signed text for Alipay. */
  content: json(),
  /** The address of a web page where the user pays, instead of in WeChat. */
  contentString: text(),
  /** JSON with the address of the gateway's web page. */
  payload: text(),
})
export type RechargeOrderResult = RecordOf<typeof RechargeOrderResult>

/** What WeChat needs to know of a payment. */
export const WxOrderInfo = record('WxOrderInfo', {
  appid: text(),
  partnerid: text(),
  prepayid: text(),
  noncestr: text(),
  package: text(),
  sign: text(),
  timestamp: text('0'),
})
export type WxOrderInfo = RecordOf<typeof WxOrderInfo>

/** An order that the service has taken, ready to be paid. */
export interface PayOrder {
  readonly payType: PayType
  readonly aliOrder: string
  readonly wxOrderInfo: WxOrderInfo
  readonly contentString: string
  readonly gatewayUrl: string | null
}

export function parseRechargeOrder(
  { content, contentString, payload }: RechargeOrderResult,
  payType: PayType,
): PayOrder {
  const gatewayUrl = parseJsonMap(payload)?.gateway_url
  return {
    payType,
    aliOrder: typeof content === 'string' ? content : '',
    wxOrderInfo: isJsonMap(content) ? WxOrderInfo.read(content) : WxOrderInfo.make(),
    contentString,
    gatewayUrl: typeof gatewayUrl === 'string' ? gatewayUrl : null,
  }
}
