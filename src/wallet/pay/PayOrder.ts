import { isJsonMap, parseJsonMap } from '~/core/json'
import { int, intOrNull, json, type RecordOf, record, text } from '~/core/record'

/** "LianAPPAlipay" is Alipay behind a gateway's web page. */
export type PayType = 'WXPayApp' | 'AlipayApp' | 'LianAPPAlipay'

export const CreatePayForm = record('CreatePayForm', {
  payType: text(),
  tplId: int(),
  /** Where the user has ordered: "My", "Recom", "VipCenter", "AIChat". */
  rechargeEntry: text(),
  /** The companion whose chat has sold it. */
  robotId: intOrNull(),
})
export type CreatePayForm = RecordOf<typeof CreatePayForm>

export const RechargeOrderResult = record('RechargeOrderResult', {
  /** A map for WeChat, a signed text for Alipay. */
  content: json(),
  /** The address of a page where the user pays instead of in WeChat. */
  contentString: text(),
  /** JSON that names the gateway's page. */
  payload: text(),
})
export type RechargeOrderResult = RecordOf<typeof RechargeOrderResult>

/** What WeChat has to know of a payment. */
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

/** An order of the service, ready to be paid. */
export interface PayOrder {
  readonly payType: string
  readonly aliOrder: string
  readonly wxOrderInfo: WxOrderInfo
  readonly contentString: string
  readonly gatewayUrl: string | null
}

export function parseRechargeOrder(
  { content, contentString, payload }: RechargeOrderResult,
  payType: string,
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
