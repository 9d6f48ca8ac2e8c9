import { AliAuthInfo, UserSecurityInfo } from '~/account/security/securityApi'
import { SMS_CODE } from '../../accounts'
import { bodyText, type Call, CODE, refuse } from '../../call'
import { feature } from '../../feature'
import { yuanText } from '../../Ledger'
import { perWorld, type World } from '../../world'
import { authCodes } from '../account/authCodes'
import { bindings, type OtherApp } from '../account/bindings'
import { deletions } from '../account/deletions'
import { allPosts, postsOf } from '../posts/allPosts'

const names: Record<OtherApp, string> = { weixin: '微信', alipay: '支付宝' }

/** The users who have changed their phone number: this can be done once. */
const changed = perWorld(() => new Set<number>())

function bindApp(call: Call, app: OtherApp): null {
  const account = authCodes(call.world).take(app, bodyText(call, 'code'))
  if (!bindings(call.world).bind(app, account, call.me.id))
    throw refuse(CODE.badRequest, `该${names[app]}已绑定其他账号`)
  return null
}

function unbindApp({ world, me }: Call, app: OtherApp): null {
  if (app === 'weixin' && !me.phone) throw refuse(CODE.badRequest, '请先绑定手机号，再解绑微信')
  bindings(world).unbind(app, me.id)
  return null
}

function bindMobile(call: Call): null {
  const { world, me } = call
  const mobile = bodyText(call, 'mobile')
  if (!/^1[3-9]\d{9}$/.test(mobile)) throw refuse(CODE.badRequest, '请输入正确的手机号')
  if (bodyText(call, 'code') !== SMS_CODE) throw refuse(CODE.wrongSmsCode, '验证码错误')
  const owner = world.personByPhone(mobile)
  if (owner)
    throw refuse(CODE.badRequest, owner === me ? '新手机号与当前手机号相同' : '该手机号已绑定其他账号')
  me.phone = mobile
  return null
}

/**
 * Deletes the accounts whose owners have let the time pass, and what they have posted. Whoever logs in with such a number
 * is somebody new.
 */
export function deleteDueAccounts(world: World): void {
  for (const id of deletions(world).takeDue()) {
    bindings(world).unbind('weixin', id)
    bindings(world).unbind('alipay', id)
    for (const post of postsOf(world, id, id)) allPosts(world).delete(post.id)
    world.people.delete(id)
  }
}

/** The accounts and the number that a user is bound to, and the deletion of the user's account. */
export const security = feature({
  endpoints: {
    'user/app/security': ({ me, world }) => {
      const [weixin, alipay] = (['weixin', 'alipay'] as const).map((app) => bindings(world).has(app, me.id))
      return UserSecurityInfo.write({
        bindWeChat: weixin ?? false,
        bindAliPay: alipay ?? false,
        mobile: me.phone?.replace(/^(\d{3})\d{4}/, '$1****') ?? '',
        security: me.realName && Boolean(me.phone),
        hasRealName: me.realName,
        untieWeChatText: '解绑后将无法提现到该微信，确定解绑吗？',
        untieAliPayText: '解绑后将无法提现到该支付宝，确定解绑吗？',
        changeMobileText: '更换手机号后，请使用新号码登录',
      })
    },
    'user/acct/info/bindMobile': (call) => {
      if (call.me.phone) throw refuse(CODE.badRequest, '已绑定手机号')
      return bindMobile(call)
    },
    'user/acct/info/changeMobile': (call) => {
      const { me, world } = call
      if (changed(world).has(me.id)) throw refuse(CODE.badRequest, '手机号仅限换绑1次')
      bindMobile(call)
      changed(world).add(me.id)
      return null
    },
    'user/acct/info/bindWeixin': (call) => bindApp(call, 'weixin'),
    'user/acct/info/bindAlipay': (call) => bindApp(call, 'alipay'),
    'user/acct/info/uniteWeixin': (call) => unbindApp(call, 'weixin'),
    'user/acct/info/uniteAlipay': (call) => unbindApp(call, 'alipay'),
    'user/acct/login/alipayAuthInfo': ({ me }) =>
      AliAuthInfo.write({ authInfo: `target_id=${me.id}&sign_type=RSA2` }),

    'user/acct/login/checkDestroy': ({ me, world }) => {
      const [coins, cash] = [world.ledger.coinsOf(me.id), world.ledger.cashOf(me.id)]
      const left = [coins > 0 && `${coins}金币没有用完`, cash > 0 && `${yuanText(cash)}元收益没有提现`]
      if (left.some(Boolean))
        throw refuse(CODE.badRequest, `你还有${left.filter(Boolean).join('，')}，注销后将全部清空。`)
      return null
    },
    'user/acct/login/destroyAccountV1': ({ me, world, session }) => {
      deletions(world).begin(me.id)
      world.endSession(session)
      me.online = false
      return null
    },
  },
  start(world) {
    const timer = setInterval(() => deleteDueAccounts(world), 60_000)
    return () => clearInterval(timer)
  },
  help: () => `The safety of an account ("账号与安全")
  an SMS code that is wrong: any but ${SMS_CODE}; a number that is taken: 13800000003
  the check before an account is deleted warns whoever has coins or earnings left
  then messages, greetings, gifts and calls to the account are refused, until its owner withdraws the cancellation`,
})
