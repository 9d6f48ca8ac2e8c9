import { Session } from '~/core/session'

/** The login session of a user with a complete profile. */
export const sessionOf = (userId: number, fields: Partial<Session> = {}): Session =>
  Session.make({ sessionId: `s${userId}`, userId, imToken: `t${userId}`, regComplete: true, ...fields })

export const anna = sessionOf(1, { sessionId: 's-anna', imToken: 'im-anna' })
export const ben = sessionOf(2, { sessionId: 's-ben', imToken: 'im-ben' })
