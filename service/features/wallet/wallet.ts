import { readFileSync } from 'node:fs'
import { parseInt } from '~/core/json'
import { AdItem } from '~/im/models/ChatHomeInfo'
import { InvoiceInfoBean } from '~/wallet/invoice/invoiceApi'
import { type PayType, RechargeOrderResult } from '~/wallet/pay/PayOrder'
import { RechargeRespDto, RechargeTopTips, RechargeTpl } from '~/wallet/recharge/RechargeRespDto'
import { bodyText, type Call, CODE, refuse } from '../../call'
import { feature } from '../../feature'
import { html, svg } from '../../files'
import { fillIn } from '../../webPage'
import { isRenewing } from '../vip/plans'
import { cashierEndpoints } from './cashier'
import { type CoinPack, coinPacks, packsFor } from './coinPacks'
import { drawWalletPicture } from './drawWalletPicture'
import { findOffer, type Offer } from './offers'
import { HEARS_AFTER_MS, purchases } from './Purchases'
import { orderPayWays, payable, payTypesOf, wayNames } from './payWays'

function offerOf(call: Call): Offer {
  const offer = findOffer(parseInt(call.body.tplId), call)
  if (!offer) throw refuse(CODE.badRequest, '商品已下架，请重新选择')
  return offer
}

function order({ world, me }: Call, offer: Offer, payType: string, byReceipt = false): string {
  const { title, yuan, isOver } = offer
  const deliver = () => offer.deliver(world, me.id, payType)
  return purchases(world).order({ userId: me.id, title, yuan, isOver, deliver, byReceipt })
}

function rechargeInfo({ world, me, origin }: Call, packs: readonly CoinPack[]): RechargeRespDto {
  const { ledger } = world
  // The mark for newcomers goes with the first purchase; the pack keeps its price.
  const offered = ledger.hasBought(me.id)
    ? packs.map((pack) => (pack.tag === 'first' ? { ...pack, tag: null, tips: '' } : pack))
    : packs
  const [beans, rechargeBeans] = [ledger.coinsOf(me.id), ledger.boughtCoinsOf(me.id)]
  const banner = (name: string, page: string) =>
    AdItem.make({ resUrl: `${origin}cdn/wallet/${name}.svg`, touchType: 'Url', touchValue: origin + page })
  return RechargeRespDto.make({
    beans,
    rechargeBeans,
    platformBeans: beans - rechargeBeans,
    customerUrl: `${origin}web/service.html`,
    ...payTypesOf(world),
    tplList: offered.map(({ tplId, yuan, coins, given, givenByAlipay, tag, tips }) =>
      RechargeTpl.make({
        tplId,
        money: yuan,
        beans: coins,
        givenBeans: given,
        givenBeansForAlipay: givenByAlipay ? String(givenByAlipay) : '',
        productId: `coins.${tplId}`,
        leftTag: tag ? `${origin}cdn/wallet/tag-${tag}.svg` : '',
        tips,
      }),
    ),
    adList: [banner('banner-party', 'web/party.html'), banner('banner-invite', 'web/invite.html')],
    topTips: RechargeTopTips.make({
      content: '官方不会以任何理由要求你转账，谨防诈骗',
      detailPic: `${origin}cdn/wallet/fraud.svg`,
      detailUrl: `${origin}web/help/fraud.html`,
    }),
  })
}

/** Coins for money: the packs, the orders, and the cashier in place of the payment apps. */
export const wallet = feature({
  endpoints: {
    'user/pay/recharge/info': (call) => RechargeRespDto.write(rechargeInfo(call, coinPacks)),
    'user/pay/recharge/recom': (call) =>
      RechargeRespDto.write(rechargeInfo(call, packsFor(parseInt(call.body.beans)))),

    'user/pay/recharge/order': (call) => {
      const payType = bodyText(call, 'payType') as PayType
      // The lower price of a renewing plan is only for users who sign up for further payments.
      if (isRenewing(parseInt(call.body.tplId))) throw refuse(CODE.badRequest, '请用支付宝签约开通连续包月')
      const orderNo = order(call, offerOf(call), payType)
      return RechargeOrderResult.write(payable(call.world, call.origin, orderNo, payType))
    },

    'user/pay/recharge/orderWithHarmony': (call) => ({
      orderNo: order(call, offerOf(call), 'Harmony', true),
    }),

    /** Takes a receipt. The user who has ordered gets the goods, whoever is logged in when the receipt comes. */
    'user/pay/notify/harmony': (call) => {
      const receipt = bodyText(call, 'jwsPurchaseOrder') || bodyText(call, 'jwsSubscriptionStatus')
      if (!purchases(call.world).redeem(receipt)) throw refuse(CODE.badRequest, '凭证无效')
      return null
    },

    'user/invoiceApply/info': ({ me, world }) =>
      InvoiceInfoBean.write({ money: purchases(world).withoutInvoice(me.id) }),
    'user/invoiceApply/create': (call) => {
      const [name, eMail] = [bodyText(call, 'name'), bodyText(call, 'eMail')]
      if (!name || !/^\S+@\S+$/.test(eMail)) throw refuse(CODE.badRequest, '请填写正确的电子邮箱')
      if (!purchases(call.world).makeInvoice(call.me.id)) throw refuse(CODE.badRequest, '当前暂无可开票金额')
      return null
    },

    ...cashierEndpoints,
  },
  files: {
    'web/cashier.html': () => html(fillIn(readFileSync(new URL('cashier.html', import.meta.url), 'utf8'))),
    'cdn/wallet/': ({ name }) => svg(drawWalletPicture(name.replace(/\.svg$/, ''))),
  },
  orders: { payments: orderPayWays },
  help: (
    url,
  ) => `Paying opens a page of this service in place of WeChat, Alipay and HarmonyOS's shop. At its lower
  edge stand the answers that nobody wants: failed, paid without an answer, answered twice. As with real
  payments the goods come ${HEARS_AFTER_MS / 1000} s after the app has heard of one, but at once from HarmonyOS's shop.
  curl -d '{"payments":"gateway"}' ${url}control
      what is offered from then on: ${wayNames}`,
})
