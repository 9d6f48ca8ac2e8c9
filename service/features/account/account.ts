import { BANNED_PHONE, DELETED_PHONE, SMS_CODE } from '../../accounts'
import { bodyText, type Call, CODE, refuse, uploadedKey } from '../../call'
import { feature, open } from '../../feature'
import { ageOf, type Person } from '../../people/Person'
import type { World } from '../../world'
import { welcome } from '../messages/firstMessages'
import { refuseBadName } from '../safety/safety'
import { acceptInvite, inviterOf } from '../share/invites'
import { agreements } from './agreements'
import { logins } from './logins'
import { randomNickname } from './randomNickname'

/** Login, the first profile and logout. */
export const account = feature({
  endpoints: {
    ...logins,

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
      const { me, world } = call
      const sexType = bodyText(call, 'sexType')
      const nickname = bodyText(call, 'nickname').trim()
      const birthday = bodyText(call, 'birthday')
      // A second request comes from an app that has lost the answer. What was stored first stays, also the sex.
      if (me.regComplete) return profileOf(call)
      const headPic = bodyText(call, 'headPic') && uploadedKey(call, 'headPic')
      if (sexType !== 'MALE' && sexType !== 'FEMALE') throw refuse(CODE.badRequest, '请选择性别')
      refuseBadName(nickname)
      if (birthday !== '') {
        if (!isDay(birthday)) throw refuse(CODE.badRequest, '生日格式不正确')
        if (ageOf({ birthday }, world.now()) < 18) throw refuse(CODE.badRequest, '满18岁才能使用')
      }
      const inviteCode = bodyText(call, 'inviteCode').trim()
      const inviter = inviterOf(world, inviteCode)
      if (inviteCode !== '' && !inviter) throw refuse(CODE.badRequest, '邀请码不正确，请修改或清空')
      Object.assign(me, {
        sex: sexType === 'MALE' ? 'Male' : 'Female',
        nickname,
        birthday: birthday || me.birthday,
        headPic: headPic || me.headPic,
        regComplete: true,
      } satisfies Partial<Person>)
      if (inviter) acceptInvite(world, me, inviter)
      welcome(world, me)
      return profileOf(call)
    },
  },
  files: agreements,
  help: () => `Logins
  code 1113, account is banned: log in as ${BANNED_PHONE}, by whichever way
  code 1114, cancellation is pending: log in as ${DELETED_PHONE} (withdraw it, and the login works)
  code 421, wrong SMS code: any code but ${SMS_CODE}
  code 500, session has ended: log in with the same number in another window`,
})

const profileOf = ({ me, session }: Call) => ({
  imToken: session.imToken,
  nickname: me.nickname,
  headPic: me.headPic,
  sex: me.sex,
  userId: me.id,
})

const nicknames = (world: World) => new Set([...world.people.values()].map((person) => person.nickname))

function isDay(text: string): boolean {
  const date = new Date(`${text}T00:00:00Z`)
  return !Number.isNaN(date.getTime()) && date.toISOString().startsWith(text)
}
