import { parseInt } from '~/core/json'
import { CyclePayResult, VipCenterInfo } from '~/wallet/vip/VipCenterInfo'
import { bodyText, type Call, CODE, refuse } from '../../call'
import { feature } from '../../feature'
import { svg } from '../../files'
import { orderedPerson } from '../../orderedPerson'
import { textPage } from '../../textPage'
import { payable, payTypesOf } from '../wallet/payWays'
import { exchangeEndpoints } from './exchange'
import { memberships } from './memberships'
import { giveCoupon, isRenewing, plansFor, vipOffer } from './plans'
import { portraitFrame } from './portraitFrame'
import { drawPrivilege, privilegeMovie, privilegesFor } from './privileges'
import { orderRenewing, settleMemberships } from './renewals'

function vipInfo(call: Call): VipCenterInfo {
  const { me, world, origin } = call
  const tplList = plansFor(call, origin)
  const days = memberships(world).remainingDays(me)
  return VipCenterInfo.make({
    opened: me.vip,
    remainDays: days,
    detail: me.vip ? `会员生效中，还剩${days}天` : '开通会员，聊天5折、访客随时看',
    userId: me.id,
    headPic: me.headPic,
    nickname: me.nickname,
    nickColor: me.vip ? '#E8590C' : '',
    payTypes: payTypesOf(world).payTypes,
    privilegeList: privilegesFor(me, origin),
    tplList,
    cyclePayTplList: tplList.filter(({ cyclePay }) => cyclePay),
    hasCyclePay: memberships(world).renewsItself(me),
    hasCoupon: tplList.some(({ coupon }) => coupon !== null),
    protocolUrl: `${origin}web/protocol/member.html`,
    cyclePayProtocolUrl: `${origin}web/protocol/renewal.html`,
  })
}

/** The membership: what it gives, its plans, and the agreement to pay again and again. */
export const vip = feature({
  endpoints: {
    ...exchangeEndpoints,

    'user/pay/recharge/vip/v2': (call) => VipCenterInfo.write(vipInfo(call)),

    'user/pay/recharge/vip/cyclePay': (call) => {
      const { world, origin } = call
      const tplId = parseInt(call.body.tplId)
      const offer = isRenewing(tplId) && vipOffer(tplId, call)
      if (!offer) throw refuse(CODE.badRequest, '该套餐不支持自动续费')
      if (bodyText(call, 'agreementType') !== 'AlipayApp') throw refuse(CODE.badRequest, '请使用支付宝')
      const orderNo = orderRenewing(call, offer)
      return CyclePayResult.write(
        CyclePayResult.make({
          content: String(payable(world, origin, orderNo, 'AlipayApp').content),
          agreementType: 'AlipayApp',
          externalAgreementNo: `A${orderNo}`,
        }),
      )
    },
  },

  files: {
    'cdn/vip/': async ({ name }) => {
      const [type = '', kind] = name.split('.')
      if (type === 'frame') return svg(portraitFrame)
      if (kind !== 'svga') return svg(drawPrivilege(type))
      const bytes = await privilegeMovie(type)
      return bytes && { type: 'application/octet-stream', bytes }
    },
    'web/protocol/member.html': textPage(
      '增值服务协议',
      `
会员自付款成功时生效，到期后权益自动停止；到期前续费，时长会累加。
# 你会得到什么
会员中心里列出的每一项权益，在会员期内都可以使用。随会员赠送的金币，到期后也可以继续用。
# 退款
会员开通后不支持退款。付款后没有到账，请联系客服，我们会在一个工作日内补上。`,
    ),
    'web/protocol/renewal.html': textPage(
      '自动续费协议',
      `
连续包月会在每期到期前一天，从你开通时用的支付宝或华为账号扣下一期的费用。
# 怎么取消
支付宝：打开支付宝，进入“设置 - 支付设置 - 免密支付/自动扣款”，找到本应用并关闭。
华为账号：打开手机的“设置 - 华为账号 - 付款与账单”，在自动续费里找到本应用并取消。
到期前两天取消，就不会再扣费。
# 价格变了怎么办
价格变动前，我们会先告诉你。没有你的同意，不会按新的价格扣费。`,
    ),
  },

  start(world) {
    const timer = setInterval(() => settleMemberships(world), 60_000)
    return () => clearInterval(timer)
  },

  orders: {
    membership: ({ membership, to }, world) => {
      const person = orderedPerson(world, to)
      memberships(world).end(person)
      const days = parseInt(membership)
      if (days > 0) memberships(world).extend(person, days, false)
    },
    renewal: ({ to }, world) => memberships(world).stopRenewing(orderedPerson(world, to)),
    earnings: ({ earnings, to }, world) =>
      world.ledger.add(orderedPerson(world, to).id, '系统赠送', { cash: parseInt(earnings) * 100 }),
    coupon: ({ coupon, to }, world) => giveCoupon({ world, me: orderedPerson(world, to) }, parseInt(coupon)),
  },
  help: (url) => `Membership
  curl -d '{"membership":30,"to":"13800000002"}' ${url}control
      makes somebody a member for so many days; 0 ends it
  curl -d '{"renewal":false,"to":"13800000002"}' ${url}control
      what members do in Alipay who don't want to pay for the next month
  curl -d '{"earnings":50,"to":"13800000002"}' ${url}control
      gives somebody so many yuan; from 30 on the way to their visitors offers a membership for them
  curl -d '{"coupon":20,"to":"13800000002"}' ${url}control
      a coupon for the plan of three months that ends after so many seconds`,
})
