import { Session } from '~/core/session'
import { BANNED_PHONE, SMS_CODE } from '../../accounts'
import { bodyText, CODE, type OpenCall, refuse } from '../../call'
import { open } from '../../feature'
import type { Person } from '../../people/Person'
import { sendFirstMessages } from '../messages/firstMessages'
import { authCodes, type IdentityProvider } from './authCodes'
import { bindings } from './bindings'
import { deletions } from './deletions'
import { newUser, phoneOwner } from './phoneOwner'

/** The ways to log in. Each finds out who the user is; `enter` opens the session. */
export const logins = {
  'user/acct/login/getSmsCode': open((call) => {
    phoneOf(call)
    return null
  }),

  'user/acct/login/mobile': open((call) => {
    const phone = phoneOf(call)
    if (bodyText(call, 'code') !== SMS_CODE) throw refuse(CODE.wrongSmsCode, '验证码错误')
    return enter(call, phoneOwner(call.world, phone))
  }),
  'user/acct/login/mobileQuick': byNumberOf('carrier', 'loginToken'),
  'user/acct/login/harmony': byNumberOf('huawei', 'code'),

  'user/acct/login/weixin': open((call) => {
    const { world } = call
    const account = authCodes(world).take('weixin', bodyText(call, 'code'))
    const owner = bindings(world).ownerOf('weixin', account)
    const person = (owner && world.person(owner)) || newUser(world, '')
    bindings(world).bind('weixin', account, person.id)
    return enter(call, person)
  }),

  'user/acct/login/revokeDestroy': open((call) => {
    if (!deletions(call.world).withdraw(bodyText(call, 'message'))) {
      throw refuse(CODE.badRequest, '撤回凭证无效')
    }
    return null
  }),
}

/** A login for which a provider vouches that the phone has this number. */
function byNumberOf(provider: IdentityProvider, field: string) {
  return open((call) =>
    enter(call, phoneOwner(call.world, authCodes(call.world).take(provider, bodyText(call, field)))),
  )
}

function enter(call: OpenCall, person: Person) {
  const { world, origin, common } = call
  if (person.phone === BANNED_PHONE) {
    const customerUrl = `${origin}web/service.html`
    throw refuse(CODE.banned, '该账号因违反社区规范已被封禁', { customerUrl })
  }
  deletions(world).refuseDeleted(person)
  sendFirstMessages(world, person, common.get('i') ?? '')
  const session = world.openSession(person.id)
  const { id, nickname, headPic, regComplete, sex } = person
  return Session.write(
    Session.make({
      openId: `open-${id}`,
      sessionId: session.id,
      userId: id,
      nickname,
      headPic,
      userType: 'User',
      imToken: session.imToken,
      newUser: !regComplete,
      regComplete,
      sex: regComplete ? sex : '',
      confirmSex: !regComplete,
      needInviteCode: regComplete ? '' : 'true',
    }),
  )
}

function phoneOf(call: Pick<OpenCall, 'body'>): string {
  const phone = bodyText(call, 'mobile')
  if (!/^1[3-9]\d{9}$/.test(phone)) throw refuse(CODE.badRequest, '请输入正确的手机号')
  return phone
}
