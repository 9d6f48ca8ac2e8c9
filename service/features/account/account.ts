import { Session } from '~/core/session'
import { SMS_CODE, triggerOfPhone } from '../../accounts'
import { bodyText, CODE, type OpenCall, refuse } from '../../call'
import { feature, open } from '../../feature'
import { ageOf, type Person } from '../../people/Person'
import { blankPerson } from '../../people/people'
import { perWorld, type ServiceSession, type World } from '../../world'
import { sendFirstMessages, welcome } from '../messages/firstMessages'
import { refuseImproper } from '../safety/safety'
import { acceptInvite } from '../share/invites'
import { agreements } from './agreements'
import { randomNickname } from './randomNickname'

const withdrawn = perWorld(() => new Set<string>())

/** Login, the first profile and logout. */
export const account = feature({
  endpoints: {
    'user/acct/login/getSmsCode': open((call) => {
      phoneOf(call)
      return null
    }),

    'user/acct/login/mobile': open((call) => {
      const { world } = call
      const phone = phoneOf(call)
      if (bodyText(call, 'code') !== SMS_CODE) throw refuse(CODE.wrongSmsCode, '验证码错误')
      const trigger = triggerOfPhone(phone)
      if (trigger === 'banned') {
        throw refuse(CODE.banned, '该账号因违反社区规范已被封禁', {
          customerUrl: `${call.origin}web/service.html`,
        })
      }
      if (trigger === 'cancelling' && !withdrawn(world).has(phone)) {
        throw refuse(CODE.cancellationPending, '该账号正在注销中', {
          tips: '该账号正在注销中，7天后将永久删除。撤回注销后可以继续使用。',
          token: phone,
        })
      }
      const known = world.personByPhone(phone)
      const person = known ?? world.addPerson((id) => blankPerson(id, phone, world.now()))
      sendFirstMessages(world, person, call.common.get('i') ?? '')
      return sessionAnswer(person, world.openSession(person.id), { newUser: !known })
    }),

    'user/acct/login/revokeDestroy': open((call) => {
      const token = bodyText(call, 'message')
      if (triggerOfPhone(token) !== 'cancelling') throw refuse(CODE.badRequest, '撤回凭证无效')
      withdrawn(call.world).add(token)
      return null
    }),

    'user/acct/login/checkedProtocol': open(() => null),

    'user/acct/login/logout': open(({ world, session, me }) => {
      if (session) world.endSession(session)
      if (me) me.online = false
      return null
    }),

    'user/acct/data/updateImToken': ({ world, session }) => ({ imToken: world.renewImToken(session) }),

    'user/acct/data/getRandomNickName': (call) => ({
      nickname: randomNickname(
        bodyText(call, 'sexType') === 'FEMALE' ? 'Female' : 'Male',
        nicknames(call.world),
      ),
    }),

    'user/acct/data/initInfo': (call) => {
      const { me, session, world } = call
      const sexType = bodyText(call, 'sexType')
      const nickname = bodyText(call, 'nickname').trim()
      const birthday = bodyText(call, 'birthday')
      const headPic = bodyText(call, 'headPic')
      if (me.regComplete) throw refuse(CODE.badRequest, '资料已经填写过了')
      if (sexType !== 'MALE' && sexType !== 'FEMALE') throw refuse(CODE.badRequest, '请选择性别')
      if (nickname === '' || [...nickname].length > 20) throw refuse(CODE.badRequest, '昵称需要1到20个字')
      refuseImproper(nickname)
      if (birthday !== '') {
        if (!isDay(birthday)) throw refuse(CODE.badRequest, '生日格式不正确')
        if (ageOf({ birthday }, world.now()) < 18) throw refuse(CODE.badRequest, '满18岁才能使用')
      }
      Object.assign(me, {
        sex: sexType === 'MALE' ? 'Male' : 'Female',
        nickname,
        birthday: birthday || me.birthday,
        headPic: headPic || me.headPic,
        regComplete: true,
      } satisfies Partial<Person>)
      const inviteCode = bodyText(call, 'inviteCode').trim()
      if (inviteCode !== '') acceptInvite(world, me, inviteCode)
      welcome(world, me)
      return { imToken: session.imToken, nickname, headPic: me.headPic, sex: me.sex, userId: me.id }
    },
  },
  files: agreements,
  help: () => `Logins
  code 1113, account is banned: log in as 13800001113
  code 1114, cancellation is pending: log in as 13800001114 (withdraw it, and the login works)
  code 421, wrong SMS code: any code but ${SMS_CODE}
  code 500, session has ended: log in with the same number in another window`,
})

function phoneOf(call: Pick<OpenCall, 'body'>): string {
  const phone = bodyText(call, 'mobile')
  if (!/^1[3-9]\d{9}$/.test(phone)) throw refuse(CODE.badRequest, '请输入正确的手机号')
  return phone
}

function sessionAnswer(person: Person, session: ServiceSession, { newUser }: { newUser: boolean }) {
  return Session.write(
    Session.make({
      openId: `open-${person.id}`,
      sessionId: session.id,
      userId: person.id,
      nickname: person.nickname,
      headPic: person.headPic,
      userType: 'User',
      imToken: session.imToken,
      newUser,
      regComplete: person.regComplete,
      sex: person.regComplete ? person.sex : '',
      confirmSex: !person.regComplete,
      needInviteCode: person.regComplete ? '' : 'true',
    }),
  )
}

const nicknames = (world: World) => new Set([...world.people.values()].map((person) => person.nickname))

function isDay(text: string): boolean {
  const date = new Date(`${text}T00:00:00Z`)
  return !Number.isNaN(date.getTime()) && date.toISOString().startsWith(text)
}
