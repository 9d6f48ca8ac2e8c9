import { Value } from './Notifier'
import { flag, int, type RecordOf, record, secret, text } from './record'

/** The largest id that somebody can have. */
export const LARGEST_USER_ID = 2_000_000_000

/** The service's answer to a login of any kind. */
export const Session = record('Session', {
  openId: text.strict(),
  sessionId: secret(text.strict()),
  liveSessionId: secret(text.strict()),
  userId: int.strict(),
  nickname: text.strict(),
  headPic: text.strict(),
  userType: text.strict(),
  imToken: secret(text.strict()),
  voiceToken: secret(text.strict()),
  newUser: flag(),
  /** Whether the profile is complete; until then the user has a session but does not count as logged in. */
  regComplete: flag(),
  sex: text.strict(),
  agreeUp: text.strict(),
  wishComplete: text.strict(),
  inviteCode: text.strict(),
  needInviteCode: text.strict(),
  confirmSex: flag(),
  defaultTabIndex: int.strict(),
})
export type Session = RecordOf<typeof Session>

/**
 * The login state that every page reads. Only the account module writes these, always in this order:
 * token, id, session, flag.
 */
export const userTokenProvider = new Value<string | null>(null)
export const userIdProvider = new Value<number | null>(null)
export const currentSessionProvider = new Value<Session | null>(null)
export const isLoggedInProvider = new Value(false)

/** Whether the part of the start that needs the user's consent has run. */
export const startupFinishedProvider = new Value(false)
/** Whether the start has looked for a stored session, and has taken it up if there was one. */
export const sessionLoadedProvider = new Value(false)
